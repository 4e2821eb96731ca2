#include "app/CApplication.h"

/// Only for stand-alone programs; a module is run by its host.
int main(int argc, char** argv)
{
    return Teskar::CApplication::RunProgram(argc, argv, Teskar::CApplication::Create);
}

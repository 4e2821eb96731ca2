#include "app/CApplication.h"

/// Only a program of its own has this file; a module is run by its host.
int main(int argc, char** argv)
{
    return Teskar::CApplication::RunProgram(argc, argv, Teskar::CApplication::Create);
}

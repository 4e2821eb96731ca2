/*
 * Passes the arguments, without the program's name, to the editor.
 */
#include "editor/Editor.h"

int main(int argc, char** argv)
{
    return editor::Run({ argv + 1, argv + argc });
}

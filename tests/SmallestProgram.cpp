#include "app/CApplication.h"

#include <cstdlib>
#include <memory>

namespace {

/// Exits with the status that it is given.
class SmallestProgram : public Teskar::CApplication {
    void Start() override { SetMainResult(std::atoi(GetArgv()[1])); }
};

} // namespace

std::unique_ptr<Teskar::CApplication> Teskar::CApplication::Create()
{
    return std::make_unique<SmallestProgram>();
}

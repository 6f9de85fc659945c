#pragma once
// What nearly every test reads first.
#include "common/Precompiled.h"

#include <gtest/gtest.h>

#pragma once

#include "shell/story/StoryComponent.h"

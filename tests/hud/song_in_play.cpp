// The song in play, for tests of what stands around it.
#include "play/song_in_play.cpp"

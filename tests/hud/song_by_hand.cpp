// A song that hands play, for tests of what stands around it.
#include "play/song_by_hand.cpp"

// Imports classes that the game finds by name. Loading them registers them.
import './generated/classes';
import './generated/shared';
import './Game';

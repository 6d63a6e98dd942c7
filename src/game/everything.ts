// Imports all classes that are found by name. Loading them registers them.
import './generated/classes';
import './generated/shared';
import './Game';

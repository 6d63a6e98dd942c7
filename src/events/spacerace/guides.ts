/*
 * Connects the tutorial to the race page by registering its start condition, the places it points
 * at and two steps that end with a tap.
 */
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import type {} from './SpaceCompetitionViewController';

/* Tutorial of the space race. */

const page = () => Entry.getController('SpaceCompetitionViewController');
/**
 * Returns a function, so the area is looked up at the time of the call. It yields undefined while
 * the page has no view.
 */
const rectOf = (name: 'players' | 'guide' | 'reward' | 'travel_button') => () => page()?.getView()?.rectOf(name);

// Needs the page to be visible, because the places below are nodes of its view.
registerGuide('SpaceCompetitionChecker', '210084', (name) => isNew(name) && page()?.isViewVisible === true);

registerLocation('SpaceShip', rectOf('players'));
registerLocation('TargetScoreLabel', rectOf('guide'));
registerLocation('TargetAwards', rectOf('reward'));
registerLocation('SpaceJourneyIcon', rectOf('travel_button'));

/** These steps have no action. A tap anywhere ends them. */
registerStep('SpaceClick', () => undefined, { acceptsAnyTouch: true });
registerStep('SpaceOver', () => undefined, { acceptsAnyTouch: true });

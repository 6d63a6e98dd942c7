/*
 * Registers when the tutorials may start, which screen areas they point at and what their steps
 * do. Everything is registered as a function that looks up its controller when it is called, so
 * importing this module does not need any open window.
 */
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import type {} from './register';
import type {} from './SkyCompetitionViewController';
import type {} from './SkyTaskViewController';

/* Tutorials of the opening page, the balloon race and its notebook. */

const invitation = () => Entry.getController('SkyOpenViewController');
const page = () => Entry.getController('SkyCompetitionViewController');
const notebook = () => Entry.getController('SkyTaskViewController');

// A tutorial starts only if it is new and its window is visible. The comparison with true turns a
// missing controller into false.
registerGuide('SkyOpenGuideChecker', '220094', (name) => isNew(name) && invitation()?.isViewVisible === true);
registerGuide('SkyCompetitionGuideChecker', '220099', (name) => isNew(name) && page()?.isViewVisible === true);
registerGuide('SkyTaskGuideChecker', '220105', (name) => isNew(name) && notebook()?.isViewVisible === true);

registerLocation('SkyOpen', () => invitation()?.getGoButtonRect());
registerLocation('SkyPlayer', () => page()?.getView()?.rectOf('players'));
registerLocation('SkyCompetitionTarget', () => page()?.getView()?.rectOf('tip'));
registerLocation('SkyCompetitionReward', () => page()?.getView()?.rectOf('reward'));
registerLocation('SkyTaskIcon', () => page()?.getView()?.rectOf('sky_note'));
// The three areas in the notebook come from its view. They are undefined while the notebook has no
// view.
registerLocation('SkyFirstTask', () => notebook()?.getView()?.rectOf('first_task'));
registerLocation('SkyWishTask', () => notebook()?.getView()?.rectOf('wish_progress_node'));
registerLocation('SkyWishReward', () => notebook()?.getView()?.rectOf('wish_reward_node'));

// This step enters the event through the opening page, just as its controller does it.
registerStep('SkySetOut', () => invitation()?.enter());
/** This step only shows a text. A tap anywhere ends it. */
registerStep('SkyRead', () => undefined, { acceptsAnyTouch: true });
// Replays the animation of the wish rewards while the text is shown. A tap anywhere ends the step.
registerStep('SkyShowTaskReward', () => notebook()?.getView()?.showBottleReward(), { acceptsAnyTouch: true });

/*
 * Registers conditions, places and a step as soon as the module is imported. They get the page
 * through functions that look it up on each call, so registration does not need an open page, and
 * a page opened later is found. While there is none, the lookups give undefined.
 */
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { runUntilEvent } from '#guide/runUntilEvent';

/* Registers the tutorials of the dice trip: the first match, and the parts of the board. */

const page = () => Entry.getController('MonopolyViewController');
const view = () => page()?.getView();

registerGuide('ChristmasMatchStartChecker', '220053', isNew);
// The comparison with true turns the undefined of a missing view into false.
registerGuide('ChristmasMonopolyChecker', '220054', (name) => isNew(name) && view()?.isActive() === true);

registerEntranceLocation('ChristmasEntrance', 'ChristmasEntrance');
registerLocation('MonoolySelf', () => view()?.getSelfViewRect());
registerLocation('MonoolyElk', () => view()?.getElkViewRect());
registerLocation('MonoolySanta', () => view()?.getSantaViewRect());
registerLocation('MonoolyDice', () => view()?.getNodeWithName('dice_container'));
registerLocation('MonoolyMatchProgress', () => view()?.getNodeWithName('progressbox'));
registerLocation('MonoolyMatchRank', () => view()?.getNodeWithName('rank_panel'));
// The die is thrown after the tutorial has ended.
registerStep('ThrowDice', () => {
  // Looks up the view only after the wait. If the page is gone by then, nothing is thrown.
  void runUntilEvent(EventName.GUIDE_END, () => undefined).then(() => view()?.throwDice());
});

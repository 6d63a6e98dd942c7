import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { runUntilEvent } from '#guide/runUntilEvent';

/* The first die leads to the first match, and that one shows what there is on a board. */

const page = () => Entry.getController('MonopolyViewController');
const view = () => page()?.getView();

registerGuide('ChristmasMatchStartChecker', '220053', isNew);
registerGuide('ChristmasMonopolyChecker', '220054', (name) => isNew(name) && view()?.isActive() === true);

registerEntranceLocation('ChristmasEntrance', 'ChristmasEntrance');
registerLocation('MonoolySelf', () => view()?.getSelfViewRect());
registerLocation('MonoolyElk', () => view()?.getElkViewRect());
registerLocation('MonoolySanta', () => view()?.getSantaViewRect());
registerLocation('MonoolyDice', () => view()?.getNodeWithName('dice_container'));
registerLocation('MonoolyMatchProgress', () => view()?.getNodeWithName('progressbox'));
registerLocation('MonoolyMatchRank', () => view()?.getNodeWithName('rank_panel'));
// No die is thrown while somebody speaks.
registerStep('ThrowDice', () => {
  void runUntilEvent(EventName.GUIDE_END, () => undefined).then(() => view()?.throwDice());
});

import { isInBoard, isScreenClear } from '#activity/playerLocation';
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { ENTRANCE_TUTORIAL } from './GoddessDayEntrance';
import type { GuidedSpin } from './guidedField';

/* The tutorial of the shell wheel: three spins, the last of which gives a conch. */

const page = () => Entry.getController('GoddessDayViewController');
const view = () => page()?.getView();

registerGuide(ENTRANCE_TUTORIAL, '220168', (name) => isNew(name) && isInBoard() && isScreenClear());

registerEntranceLocation('GoddessDayEnter', 'GoddessDayEntrance');
registerLocation('GoddessDayTreasureHunt', () => view()?.getNodeWithName('spin_btn'));
registerLocation('SpecialGride', () => view()?.getNodeWithName('guide_inward'));
registerLocation('SpecialResource', () => view()?.getNodeWithName('guide_treasures'));
registerLocation('BackToBoard', () => view()?.getNodeWithName('close_btn2'));

/**
 * Returns the action of a tutorial step. The action spins the wheel only if the number in the table, such as 1 in
 * "FirstTreasureHunt_1", is equal to `spin`.
 */
const spinIfNumberIs =
  (spin: GuidedSpin) =>
  ([number]: readonly string[]) =>
    Number(number) === spin ? view()?.spin(spin) : undefined;

registerStep('FirstTreasureHunt', spinIfNumberIs(1));
registerStep('SecondTreasureHunt', spinIfNumberIs(2));
registerStep('ThirdTreasureHunt', spinIfNumberIs(3));
registerStep('SpecialResource');
registerStep('GoddessDayTreasureHuntMore', () => page()?.goToBoard());

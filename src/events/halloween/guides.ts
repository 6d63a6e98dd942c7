import { isInBoard } from '#activity/playerLocation';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/*
 * Tutorials of the Halloween event: one for the cell in the order bar, one for the first pot, and a hint for idle
 * players.
 */

const page = () => Entry.getController('HalloweenActivityViewController');
const view = () => page()?.getView();
const isOpen = () => view()?.isActive() === true;

registerGuide('HalloweenTaskChecker', '220015', (name) => isNew(name) && isInBoard());
registerGuide('HalloweenViewChecker', '220016', (name) => isNew(name) && isOpen());
// This hint can appear more than once, unlike the tutorials above.
registerGuide('HalloweenViewClickPumpkinChecker', '220022', isOpen);

registerEntranceLocation('HalloweenTask', 'HalloweenEntrance');
registerLocation('HalloweenPumpkin', () => page()?.getGuideBoundingBox('pumpkins'));
registerLocation('HalloweenPlayer', ([seat = '0']) => page()?.getGuideBoundingBox('players', Number(seat)));
registerLocation('HalloweenReward', () => page()?.getGuideBoundingBox('reward'));
registerLocation('HalloweenProgress', () => page()?.getGuideBoundingBox('gauge'));
registerLocation('HalloweenHammer', () => page()?.getGuideBoundingBox('stock'));

registerStep('HalloweenClickReward', async () => {
  view()?.clickRankReward();
  await delayPromise(1);
  view()?.hideRankReward();
});
registerStep('HalloweenClickPumpkin', () => view()?.clickPumpkins());

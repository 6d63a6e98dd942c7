/*
 * Connects the guides to their conditions, to places on the screen and to actions. The controllers
 * are looked up on each call and not when the module loads, so a controller that does not exist
 * yet simply yields undefined.
 */
import { isInBoard } from '#activity/playerLocation';
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/* Registers the tutorials of the candy town. */

const rules = () => Entry.getController('CandyController');
const page = () => Entry.getController('CandyViewController');
const houseWindow = () => Entry.getController('CandyPopRewardViewController');

registerGuide('CandyGetChecker', '220048', (name) => isNew(name) && isInBoard());
// `=== true` turns the undefined of a missing controller into false.
registerGuide('CandyEntranceChecker', '220049', (name) => isNew(name) && isInBoard() && rules()?.isFull === true);
// Holds back the guide until the page can give the rectangle of the button, which
// `CandyMatchForward` also uses.
registerGuide('CandyMatchChecker', '220050', (name) => isNew(name) && page()?.getGoBtnRec() !== undefined);
registerGuide('CandyFirstCheckPointChecker', '220051', (name) => isNew(name) && houseWindow()?.isViewVisible === true);

registerEntranceLocation('CandyEntrance', 'CandyEntrance');
registerLocation('CandyMatchForward', () => page()?.getGoBtnRec());
registerLocation('CandyWelFreeReward', () => houseWindow()?.getView()?.rectOf('freeItem'));
registerLocation('CandyWelBigReward', () => houseWindow()?.getView()?.rectOf('expensiveItem'));
// `void` discards the result of `drive()`, so the step receives nothing to wait for.
registerStep('CandyForward', () => void page()?.getView()?.drive());
registerStep('AutoReceiveFree', () => houseWindow()?.getView()?.showFreeGift(), { acceptsAnyTouch: true });

/*
 * Connects the names used by tutorials to two windows of the event. The windows are looked up when
 * a callback runs, not at registration, so a missing one simply gives no position.
 */
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import type {} from './ChefDescViewController';
import type {} from './register';

/* Registers the tutorial that leads into the kitchen, and what other tutorials need to show a recipe. */

const invitation = () => Entry.getController('ChefRuleViewController');
const recipe = () => Entry.getController('ChefDescViewController');

registerGuide('ChefActivityBeginChecker', '220065', (name) => isNew(name) && invitation()?.isViewVisible === true);
registerLocation('ChefMakeFoodBtn', () => invitation()?.getGoButtonRect());
registerLocation('HideChefDescView', () => recipe()?.getCloseBtnRect());
registerStep('ChefGuideToBoard', () => invitation()?.enter());
// The promise resolves when `showView()` calls `shown`, so the tutorial can wait for the recipe to
// be visible.
registerStep('OpenChefDescView', ([dish]) => new Promise<unknown>((shown) => recipe()?.showView(dish, shown)));

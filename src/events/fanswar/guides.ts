import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { PlayerStatus } from './FansWarController';

/* Registers the tutorials of the fan meeting: choosing a character, what fans are for, and how to win them. */

const rules = () => Entry.getController('FansWarController');
const page = () => Entry.getController('FansWarMatchViewController');
const roadPage = () => Entry.getController('WalkOfFameViewController');
const isOnStage = (status: PlayerStatus) => page()?.isViewVisible === true && rules()?.curPlayerStatus === status;

registerGuide(
  'FansWarOpenViewChecker',
  '220158',
  (name) => isNew(name) && Entry.getController('FansWarOpenViewController')?.isViewVisible === true,
);
registerGuide('FansWarMatchingViewChecker', '220160', (name) => isNew(name) && isOnStage(PlayerStatus.MATCHING));
registerGuide('FansWarFightingViewChecker', '220165', (name) => isNew(name) && isOnStage(PlayerStatus.FIGHTING));

registerLocation('fightLayer', () => page()?.getView()?.rectOf('round_layer'));
registerLocation('progressLayer', () => page()?.getView()?.rectOf('honor_progress_panel'));
registerLocation('starRoadIcon', () => page()?.getView()?.rectOf('icon_road'));
registerLocation('fansBtn', () => page()?.getView()?.rectOf('go_btn'));
registerLocation('starRoadPanel', () => roadPage()?.getView()?.panelRect());

registerStep('BeginMatch', () => {
  roadPage()?.hideView();
  rules()?.beginMatch();
});
registerStep('FansWarGo', () => page()?.goToBoard());
/** This step has no action of its own. The player taps anywhere to continue. */
registerStep('CloseMask', () => undefined, { acceptsAnyTouch: true });

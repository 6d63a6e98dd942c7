/*
 * Connects the gem mine to the rest of the game when the module loads. Most registrations receive
 * callbacks, which look up the controllers only when they are called. Productions on the board
 * feed the pickaxe score. The opening page and the help window share the flag of the seen
 * invitation, so the help window can't be due before the invitation was seen.
 */
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInBoard } from '#activity/playerLocation';
import { itemProduced } from '#board/boardMoments';
import { BoardController } from '#board/registry/BoardController';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { EnActivityType } from '#schema/pb';
import { GameStoneEntrance } from './GameStoneEntrance';

/* Registers the event with the order bar, the windows and the tutorials. */

const EVENT = EnActivityType.ACTIVITY_TYPE_GAME_STONE;
const FOLDER = 'remote/-activity/-gamestone';

/**
 * Looked up at each call, so that the callbacks below also work while there is no controller. They
 * then do nothing or fall back to values such as false.
 */
const rules = () => Entry.getController('GameStoneController');
const page = () => Entry.getController('GameStoneViewController');

itemProduced.attach('GameStoneController', (result, at) => rules()?.addPickaxeScore(result, at));

registerEventCell(GameStoneEntrance, rules);
registerEventEntrance(ClientActivityType.GAME_STONE, rules, {
  open: () => page()?.showView(1),
  redDot: RedDotType.GameStone,
});

const invitation = new SeenInRun('isOpenViewOpened', EVENT);
registerOpeningPage('GameStoneOpenView', {
  folder: `${FOLDER}/openview`,
  event: EVENT,
  popup: 'GameStoneActivityOpenTask',
  invitation: { seenFlag: invitation, isDue: () => rules()?.isPlayable ?? false },
  endContent: {
    seenFlag: new SeenInRun('isSettle', EVENT),
    isDue: () => rules()?.needSettle() ?? false,
    getNodeValues: () => {
      // `level` is the map that is being played, so a player on level 4 has finished 3. Without
      // saved data, the defaults result in 0 gems and 0 maps.
      const { stoneCount = 0, level = 1 } = rules()?.gameData ?? {};
      return { stone_value: stoneCount, level_value: level - 1 };
    },
  },
});

registerHelpWindow('GameStoneRuleView', {
  folder: `${FOLDER}/rule`,
  seenFlag: new SeenInRun('isRuleFirstOpen', EVENT),
  secondsPerPicture: 0.3,
  popup: {
    name: 'GameStoneRulepenTask',
    flowAction: 'endWhenClosed',
    // This window follows the invitation of the event, so it does not count as another invitation.
    isInvitation: () => false,
    // True as soon as the board is visible after the invitation.
    isDue: () =>
      invitation.isSeen &&
      BoardController.curTabBarBoardViewController?.isViewVisible === true &&
      rules()?.isPlayable === true,
  },
});

registerGuide('GameStoneEntranceGuideChecker', '220090', (name) => isNew(name) && isInBoard());
// The comparison with true turns a missing page or view into false, so this tutorial waits for an
// active page, while the one above needs the board.
registerGuide('GameStoneViewGuideChecker', '220091', (name) => isNew(name) && page()?.getView()?.isActive() === true);
registerEntranceLocation('GameStoneEntrance', 'GameStoneEntrance');
// Passed as functions because the page may have no view at registration.
registerLocation('GameStoneHG', () => page()?.getView()?.huangguangRect());
registerLocation('GameStoneBoard', () => page()?.getView()?.boardRect());
registerLocation('GameStoneFirsGird', () => page()?.getView()?.firesGrid());
registerStep('GameStoneHit', () => page()?.getView()?.hitFirst());

/**
 * Adds only a type, so that the type checker knows the name of the help window's controller.
 * Nothing runs here.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    GameStoneRuleViewController: HelpWindowController;
  }
}

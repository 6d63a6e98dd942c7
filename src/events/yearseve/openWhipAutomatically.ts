import { AutomaticPage } from '#activity/kit/pages/AutomaticPage';
import { isInBoard } from '#activity/playerLocation';
import { canOpenWindowNow } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { BANGERS_PER_WHIP } from './whip';

/**
 * Limits for `remindOfWhip`: minimum time on the main board, and minimum time since the last automatic opening. The
 * daily opening ignores both.
 */
const [MIN_SECONDS_AT_BOARD, MIN_SECONDS_BETWEEN_OPENS] = [300, 900];

let stayOnBoardTime = 0;
let autoPopViewTime = 0;

const rules = () => Entry.getController('YearsEveController');
const isAtMainBoard = () => isInBoard() && BoardController.curBoardType === BoardType.MAIN;

function openWhipPage(onShown: () => void): void {
  Entry.getController('BangerWhipViewController')?.popView(() => {
    autoPopViewTime = TickManager.timestamp;
    onShown();
  });
}

const dailyPage = new AutomaticPage(
  () => {
    const { isPlayable = false, firstEnterBoardView = false, activityData } = rules() ?? {};
    return isPlayable && firstEnterBoardView && Boolean(activityData?.banger);
  },
  () =>
    openWhipPage(() => {
      const event = rules();
      if (event) event.firstEnterBoardView = false;
    }),
  { canOpenHere: isAtMainBoard, keepsWaiting: true },
);

/**
 * Called when the player opens a board. On the main board, opens the page with the firecrackers once a day, if the
 * player has any.
 */
export function openOnceADay(board: BoardType): void {
  if (board === BoardType.MAIN) dailyPage.openWhenIdle();
}

/**
 * Called once a second. From time to time, opens the page with the firecrackers while the player is at the main board,
 * unless there are too few firecrackers.
 */
export function remindOfWhip(): void {
  if (!isAtMainBoard()) return;
  stayOnBoardTime++;
  const { left = 0, banger = 0, finishCount = 0 } = rules()?.activityData ?? {};
  const isDue =
    stayOnBoardTime >= MIN_SECONDS_AT_BOARD && TickManager.timestamp >= autoPopViewTime + MIN_SECONDS_BETWEEN_OPENS;
  if (!isDue || !left || banger < BANGERS_PER_WHIP - finishCount) return;
  if (!canOpenWindowNow()) return;
  openWhipPage(() => {
    stayOnBoardTime = 0;
  });
}

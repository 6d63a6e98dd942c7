import { EventCell } from '#activity/kit/widgets/EventCell';
import { isInBoard, isScreenClear } from '#activity/playerLocation';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { guideManager } from '#common/guides';
import type { ResourceChange } from '#data/ResourceChange';
import { ProgressBar } from '#engine/components/ProgressBar';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import type { GameStoneController } from './GameStoneController';

/**
 * The page can open automatically when the player has this many pickaxes, or a multiple of this number. It does so at
 * most once after each start of the game.
 */
const PICKAXES_TO_OPEN = 5;

/** The gem mine in the order bar. It shows the number of pickaxes and the progress to the next one. */
@registerClass('GameStoneEntrance')
export class GameStoneEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-gamestone/entrance/game_stone_entrance';

  protected get rules(): GameStoneController | undefined {
    return Entry.getController('GameStoneController');
  }

  override onInit(): void {
    super.onInit();
    this.addEventListener(EventName.ADD_PICKAXE, () => this.showGauge());
    this.addEventListener(EventName.UP_RES, (change) => {
      if (change.resourceType === ResourceType.Pickaxe) void this.animatePickaxes(change);
    });
  }

  protected openPage(): void {
    Entry.getController('GameStoneViewController')?.showView(1);
  }

  protected refresh(): void {
    const { pickaxes = 0 } = this.rules ?? {};
    this.showGauge();
    this.setNodeActive('reddot', pickaxes > 0);
    this.setText('value', pickaxes);
  }

  private showGauge(): void {
    const { gameData, maxPickaxeScore = 1 } = this.rules ?? {};
    const { pickaxeScore = 0 } = gameData ?? {};
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    if (bar) bar.progress = Math.min(1, pickaxeScore / maxPickaxeScore);
    this.setText('score', `${pickaxeScore}/${maxPickaxeScore}`);
  }

  /** Animates pickaxes that were earned on the board, and updates the number when they arrive. */
  private async animatePickaxes({ addValue, animationPoint, isNotShowAnimation }: ResourceChange): Promise<void> {
    const isEarned = addValue > 0 && animationPoint !== undefined && !isNotShowAnimation;
    if (isEarned && isInBoard()) {
      const invites = (this.rules?.pickaxes ?? 0) % PICKAXES_TO_OPEN === 0;
      await this.animateArrival('add_pickaxe', animationPoint);
      runAfterMove(() => this.isValid() && this.invitePlayer(invites));
    }
    if (this.isValid()) this.refresh();
  }

  /**
   * Starts the tutorial that leads to the page, if the player has not seen it. Otherwise opens the page automatically
   * if `isEnough` is true, once after each start of the game.
   */
  private invitePlayer(isEnough: boolean): void {
    const { rules } = this;
    const guides = guideManager();
    if (!rules || !isInBoard() || !isScreenClear()) return;
    const isNew = !guides?.isGuideCheckerExecuted('GameStoneViewGuideChecker');
    if (isNew && guides?.checkGuideAndExecute('GameStoneEntranceGuideChecker')) return;
    if (!isEnough || rules.autoShowView || !canOpenWindowNow()) return;
    rules.autoShowView = true;
    Entry.getController('GameStoneViewController')?.showView(0);
  }
}

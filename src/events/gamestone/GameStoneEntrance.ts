import { EventCell } from '#activity/kit/EventCell';
import { isInBoard, isQuiet } from '#activity/popups/where';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { guideManager } from '#common/guides';
import type { ResourceChange } from '#data/ResourceChange';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import type { GameStoneController } from './GameStoneController';

/** So many pickaxes invite into the mine, once in a run of the game. */
const ENOUGH = 5;

/** The gem mine among the orders: how far the next pickaxe is, and how many there are. */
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
      if (change.resourceType === ResourceType.Pickaxe) void this.follow(change);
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

  /** What was earned on the board flies in, and counts when it arrives. */
  private async follow({ addValue, animationPoint, isNotShowAnimation }: ResourceChange): Promise<void> {
    const isEarned = addValue > 0 && animationPoint !== undefined && !isNotShowAnimation;
    if (isEarned && isInBoard()) {
      const invites = (this.rules?.pickaxes ?? 0) % ENOUGH === 0;
      await this.animateArrival('add_pickaxe', animationPoint);
      runAfterMove(() => this.isValid() && this.invite(invites));
    }
    if (this.isValid()) this.refresh();
  }

  /** The first pickaxes are explained; then the mine opens by itself when there are enough of them. */
  private invite(isEnough: boolean): void {
    const { rules } = this;
    const guides = guideManager();
    if (!rules || !isInBoard() || !isQuiet()) return;
    const isNew = !guides?.isGuideCheckerExecuted('GameStoneViewGuideChecker');
    if (isNew && guides?.checkGuideAndExecute('GameStoneEntranceGuideChecker')) return;
    if (!isEnough || rules.autoShowView || !canOpenWindowNow()) return;
    rules.autoShowView = true;
    Entry.getController('GameStoneViewController')?.showView(0);
  }
}

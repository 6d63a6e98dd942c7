/*
 * Keeps the cell in step with the beans and draws in the rules. Changes go through `refresh`,
 * which redraws the whole cell at once, except for beans from orders: `onInit` ignores their
 * resource event, and `countUp` runs when `followPass` calls `showArrival`. Both paths draw the
 * number with `showBeans`, which stores it in `shown`, so that the next count starts from what the
 * player last saw.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { isInBoard } from '#activity/playerLocation';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { GetType } from '#data/enums/GetType';
import { SpriteAtlas } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { followPass } from '#pass/entrance/followPass';
import type { GoldenPigController } from './GoldenPigController';

/**
 * Cell of the golden pig event in the order bar. Shows the player's beans, and how many draws the player can pay for.
 */
@registerClass('GoldenPigEntrance')
export class GoldenPigEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-goldenpig/entrance/prefab/golden_pig_entrance';
  /** Number of beans that the cell shows. */
  private shown = 0;

  protected get rules(): GoldenPigController | undefined {
    return Entry.getController('GoldenPigController');
  }

  override onInit(): void {
    const pass = () => Entry.getController('GoldenPigPassCardViewController');
    followPass(this, pass, { points: 'jindou', showArrival: () => void this.countUp() });
    super.onInit();
    this.addEventListener(EventName.GOLDEN_PIG_CHANGE, () => this.refresh());
    this.addEventListener(EventName.UP_RES, ({ resourceType, getType }) => {
      // Ignores beans from orders. `countUp` shows them after their animation.
      if (resourceType === ResourceType.GoldenPig && getType !== GetType.BeanTask) this.refresh();
    });
  }

  protected openPage(): void {
    Entry.getController('GoldenPigActivityViewController')?.showView();
  }

  protected refresh(): void {
    const { beans = 0, draws = 0, currentMultiple = 1 } = this.rules ?? {};
    // A count that is still running would overwrite the new number with its own steps, so it stops
    // first.
    engine.tweens.stopAllByTarget(this);
    this.showBeans(beans);
    const badge = this.getComponentWithName('multi', Sprite);
    const atlas = this.getAssetWithName('gold_pig_entrance', SpriteAtlas);
    if (badge) badge.spriteFrame = atlas?.getSpriteFrame(`mult${currentMultiple}`);
    this.setNodeActive('reddot', draws > 0);
    this.setText('value', draws);
    const pig = this.getComponentWithName('spine', Skeleton);
    const mood = draws > 0 ? 'Idle2' : 'Idle1';
    // Sets the animation only if the mood changes, so a refresh leaves a loop that already fits
    // alone.
    if (pig?.animation !== mood) pig?.setAnimation(mood, true);
  }

  private showBeans(beans: number): void {
    const price = this.rules?.lotteryCost ?? 1;
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    // The bar shows the progress towards the next draw, not the total. At a price of 100, for
    // example, 250 beans fill it to 0.5.
    if (bar) bar.progress = (beans % price) / price;
    // During a count, `beans` can be a fraction, so the text is rounded down.
    this.setText('score', Math.floor(beans));
    this.shown = beans;
  }

  /** Counts up to the new number of beans. The page may open automatically afterwards. */
  private async countUp(): Promise<void> {
    const [from, to] = [this.shown, this.rules?.beans ?? 0];
    const thing = this.getNodeWithName('pig');
    if (thing) tween(thing).to(0.2, { scale: 1.4 }).delay(0.5).to(0.5, { scale: 1 }).start();
    await tween(this)
      .progress(0.8, (share) => this.showBeans(from + (to - from) * share))
      .finished();
    // The cell may have been destroyed during the 0.8 seconds of the count.
    if (!this.isValid()) return;
    this.refresh();
    runAfterMove(() => {
      // Checked only when the callback runs, because the player may have left the board or another
      // window may have come up by then.
      if (isInBoard() && canOpenWindowNow())
        Entry.getController('GoldenPigActivityViewController')?.checkAutoShowView();
    });
  }
}

/*
 * Draws one build line as a card and starts the build of its next stage. `setData` stores the line
 * and prepares the stars, then `refreshView` asks the controller for a `BuildItemData` and draws
 * it. That object is a snapshot: taps, progress bars and stars work from it, so during a build
 * they still refer to the stage being paid for. A tap starts the payment animation and hands its
 * promise to the controller together with the build.
 */
import { Button } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, Rect, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { paintButton } from '#framework/widgets/paintButton';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { SceneHelper } from '../config/SceneHelper';
import type { BuildItemData, BuildLine } from './BuildItemData';
import type { BuildRoomViewController } from './BuildRoomViewController';

/** Scale of the star of a built stage. During its animation, the star is larger for a moment. */
const STAR_SCALE = 0.6;
/**
 * Positions and scales of the pictures on a card. The next stage is large, and the current one small. If all stages are
 * built, the last one is large.
 */
const STAGE_LAYOUT = {
  large: { x: 0, y: 0, scale: 1 },
  small: { x: -54, y: -37, scale: 0.29 },
} as const;

/** A card in the build window. It shows the stages of one piece of furniture and the price of the next stage. */
@registerClass('BuildRoomObjectItemView')
export class BuildRoomObjectItemView extends ChildView {
  /**
   * The stages in build order. The index of a stage here is also the index of its star.
   */
  private line: BuildLine = [];
  /**
   * Undefined until the first `refreshView`. A finished build does not change it; the next refresh
   * replaces it.
   */
  private data: BuildItemData | undefined;

  override onInit(): void {
    const star = this.getSpriteFrameWithName(this.controller.starName);
    const lit = this.getNodeWithName('hightlight_stars')?.children ?? [];
    for (const node of [this.getNodeWithName('starIcon'), ...lit]) {
      const sprite = node?.getComponent(Sprite);
      if (sprite && star) sprite.spriteFrame = star;
    }
    // The wrapper is created once, so all taps on this card share its cooldown.
    const tapped = GameUtils.buttonCool(500)(() => this.onClick());
    this.addClickEventListenerByName('enter_btn', tapped);
  }

  /**
   * Call this after the node is bound. The stars are laid out first, because `layOutStars`
   * switches all lit stars off and `refreshView` then switches on those of the built stages.
   */
  setData(line: BuildLine): void {
    this.line = line;
    this.layOutStars();
    this.refreshView();
  }

  /**
   * False before the first refresh, so a card without data does not count as finished. An empty
   * line counts as complete, since it has no unbuilt stage.
   */
  get isComplete(): boolean {
    return this.data !== undefined && !this.data.roomObjectModel;
  }

  get canBuild(): boolean {
    return this.data?.canBuild ?? false;
  }

  refreshView(): void {
    this.data = this.controller.constructBuildItemData(this.line);
    this.refreshDisplay(this.data);
  }

  buildButtonShape(): Rect {
    return this.getNodeWithName('enter_btn')?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  /** Called by the tutorial, in place of a tap. */
  async execute(): Promise<void> {
    // Errors of the build reach the caller here, whereas `onClick` logs them.
    const next = this.data?.roomObjectModel;
    if (next) await this.controller.buildRoomObject(next, this.costStarAnimation());
  }

  /**
   * Animates the paid stars from their counter to this card, and updates the progress bars of the card and the window.
   */
  costStarAnimation(): Promise<void> {
    const next = this.data?.roomObjectModel;
    if (!next) return Promise.resolve();
    const target = this.getNodeWithName('starIcon')?.worldPosition ?? ZERO;
    // The callback runs when the animation starts, so the bars move while the stars are flying.
    // Without a status bar the controller resolves at once and the bars stay as they are.
    return this.controller.costStarAnimation(SceneHelper.getObjectBuildCost(next), target, () => {
      this.controller.playProgressAnimation();
      this.playProgressAnimation();
    });
  }

  playProgressAnimation(): void {
    const bar = this.getComponentWithName('ProgressBar', ProgressBar);
    // A target of 0 leaves nothing to animate on the bar, so the star pops at once instead of
    // after 0.3 seconds.
    const progress = this.data?.nextProgress ?? 0;
    if (!progress || !bar) this.popStar();
    else
      tween(bar)
        .to(0.3, { progress })
        .call(() => this.popStar())
        .start();
  }

  /**
   * The card has no controller of its own and uses that of the window. The cast is not checked at
   * run time.
   */
  private get controller(): BuildRoomViewController {
    return this.parentView?.viewController as BuildRoomViewController;
  }

  private onClick(): void {
    const next = this.data?.roomObjectModel;
    if (!next || this.controller.isBuilding) return;
    const paymentAnimation = this.costStarAnimation();
    // The reward is looked up before the build begins, because the id belongs to the next build.
    // With a reward, the promise passed on also covers its animation, so the window stays open for
    // it within the controller's time limit.
    const rewardId = this.controller.getNextBuildRewardItemId();
    const animations = rewardId ? paymentAnimation.then(() => this.showReward(rewardId)) : paymentAnimation;
    this.controller
      .buildRoomObject(next, animations)
      .catch((error: unknown) => Logger.error(`The build of ${next.id} was interrupted.`, error));
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
  }

  /** Animates the reward out of its box on the progress bar. */
  private async showReward(rewardId: string): Promise<void> {
    const { controller } = this;
    // The box is the starting point. If no box is left, the reward starts from the card itself.
    const from: Point = controller.getRewardPosition() ?? this.boundNode.worldPosition;
    // Waits until the box has disappeared. `popped` has to be called even if there is no box, or
    // the reward would not be animated.
    await new Promise<void>((popped) => controller.playRewardBoxAnimation(popped));
    if (controller.isBundle(rewardId)) await controller.playGetBundleAnimation(rewardId, from);
    else await controller.playGetItemAnimation(rewardId, from);
  }

  private refreshDisplay(data: BuildItemData): void {
    const { roomObjectModel: next, buildProgress, hightStarIndex, curBuildName, nextBuildName, canBuild } = data;
    const button = this.getNodeWithName('enter_btn');
    const price = this.getComponentWithName('cost', Label);
    if (next && price) price.text = String(SceneHelper.getObjectBuildCost(next));
    paintButton(button, canBuild ? 'green' : 'grey');
    const buttonComponent = button?.getComponent(Button);
    if (buttonComponent) buttonComponent.interactable = canBuild;
    const done = buildProgress === 1;
    this.setNodeActive('enter_btn', !done);
    this.setNodeActive('done', done);
    const bar = this.getComponentWithName('ProgressBar', ProgressBar);
    if (bar) {
      // A tween that is still running would overwrite the progress set on the next line.
      engine.tweens.stopAllByTarget(bar);
      bar.progress = buildProgress;
    }
    // With `hightStarIndex` 1, the slice holds stars 0 and 1. With -1 it is empty. Stopping the
    // tweens keeps an unfinished pop from changing the scale again.
    this.litStars.slice(0, hightStarIndex + 1).forEach((star) => {
      engine.tweens.stopAllByTarget(star);
      star.active = true;
      star.scale = STAR_SCALE;
    });
    // With one of three stages built, `build_1` shows it small and `build_2` shows the next one
    // large. With none built, `build_1` is hidden. With all built, `build_1` becomes large, and
    // `build_2` and the arrow are hidden.
    const hasBuiltStage = hightStarIndex >= 0;
    this.setNodeActive('build_arrow', hasBuiltStage && next !== undefined);
    this.showStage('build_1', hasBuiltStage ? curBuildName : '', next ? STAGE_LAYOUT.small : STAGE_LAYOUT.large);
    this.showStage('build_2', next ? nextBuildName : '', STAGE_LAYOUT.large);
    const title = this.getComponentWithName('build_name', i18nLabel);
    if (title) title.string = (next ?? this.line.at(-1))?.buildName ?? '';
  }

  private showStage(
    name: string,
    iconName: string,
    { x, y, scale }: { readonly x: number; readonly y: number; readonly scale: number },
  ): void {
    const node = this.getNodeWithName(name);
    const sprite = node?.getComponent(Sprite);
    if (!node || !sprite) return;
    node.active = iconName !== '';
    // An empty name also comes from tables without icons. Returning here avoids a request for an
    // icon that would be rejected.
    if (!iconName) return;
    node.position = { x, y };
    node.scale = scale;
    void showPictureWhenLoaded(sprite, () =>
      this.controller.retrieveRoomObjectBuildIcon(this.controller.roomId, iconName),
    );
  }

  private get litStars(): readonly Node[] {
    return this.getNodeWithName('hightlight_stars')?.children ?? [];
  }

  /** Shows one star for each stage. The progress bar reaches from the first star to the last one. */
  private layOutStars(): void {
    const slots = this.getNodeWithName('black_stars');
    const row = slots?.getComponent(Layout);
    const bar = this.getComponentWithName('ProgressBar', ProgressBar);
    if (!slots || !row || !bar) return;
    slots.children.forEach((slot, i) => {
      slot.active = i < this.line.length;
    });
    // The slots get their positions here, after the unused ones are switched off and before their
    // x is read below.
    row.updateLayout();
    this.litStars.forEach((star, i) => {
      // The lit stars have a different parent than the slots, so the x of the slot row is added.
      star.x = slots.x + (slots.children[i]?.x ?? 0);
      star.active = false;
    });
    // There is one gap fewer than stages. With spacing 20, slots 30 wide and 4 stages, the width
    // is 50 * 3 = 150. A single stage gives 0, which hides the bar below.
    const width = (row.spacingX + (slots.children[0]?.width ?? 0)) * (this.line.length - 1);
    const filling = bar.barSprite?.node;
    bar.node.width = width;
    if (filling) filling.x = -width / 2;
    // Cancels the scale of the filling: a width of 150 at scale 0.5 needs a length of 300. The
    // fallback of 1 avoids a division by zero.
    bar.totalLength = width / (filling?.scaleX || 1);
    bar.node.active = width > 0;
  }

  /**
   * Pops the star after the highest lit one, which belongs to the stage being paid for. It grows
   * from 0 to 1 and settles at `STAR_SCALE`. Does nothing if there is no such star.
   */
  private popStar(): void {
    const star = this.litStars[(this.data?.hightStarIndex ?? -1) + 1];
    if (!star) return;
    star.active = true;
    star.scale = 0;
    tween(star).to(0.2, { scaleX: 1, scaleY: 1 }).to(0.15, { scaleX: STAR_SCALE, scaleY: STAR_SCALE }).start();
  }
}

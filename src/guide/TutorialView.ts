/*
 * Shows one tutorial step above the game: a dark layer with holes at the targets, rings around
 * them, a speaking character, a pointing hand and a prompt. Opening a step stores its parameters,
 * switches the parts on or off by the bits of `option`, and then computes the layout. The layout
 * is always derived from the stored parameters, so it can be repeated when the screen size changes
 * or the targets move. Touches go the other way, from the touch handler to the callbacks of the
 * same parameters, except for taps that leave the tutorial through a close button.
 */
import { SlippedTap } from '#board/view/input/SlippedTap';
import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { Button } from '#engine/components/Button';
import { Drawing } from '#engine/components/Drawing';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { type Shape as Outline, StencilMask } from '#engine/components/StencilMask';
import { engine } from '#engine/Engine';
import { Circle, clamp, type Point, type Rect, ZERO } from '#engine/math';
import { type Node, NodeEvent } from '#engine/Node';
import { tween, tweens } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { isCloseButton } from '#framework/views/isCloseButton';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { GuideTrigger } from './GuideTrigger';
import { boardScreen } from './locations';
import {
  boxOf,
  createWiderOutline,
  type Hand,
  outline,
  PROMPT_END_WIDTH,
  placeHand,
  placePrompt,
  placeSpeaker,
  RING_WIDTHS,
} from './stepLayout';
import { centerOf, rectAround, type Shape, TutorialOption, type TutorialParams } from './TutorialParams';
import type { TutorialViewController } from './TutorialViewController';

/** Width of the faint outer edge of the rings around targets. */
const EDGE_WIDTH = 0.7;
/** Distance from the tip of a prompt's tail to the prompt's background. */
const TAIL_HEIGHT = 13;
const SOUNDS = { speech: AudioPath.SFX_SPEECHBUBBLE, prompt: AudioPath.SFX_TISHI } as const;

/**
 * The nodes of the prefab are looked up by name. The helpers for text, opacity and animation do
 * nothing if the node or component is missing, so a renamed node makes its part stay unchanged
 * without an error.
 */
@registerClass('TutorialView')
export class TutorialView extends BaseView {
  /** False while a character is appearing with its text. */
  hasSpoken = true;
  /**
   * Undefined until the first step opens, and kept after closing. Its identity also tells whether
   * the step has changed during a drag.
   */
  private params: TutorialParams | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/tutorial';
  }

  override onInit(): void {
    // The layout depends on the bounds of this node, so it is computed again after a resize.
    // Before the first step, `arrange` returns early.
    this.boundNode.on(NodeEvent.Size, () => this.nextFrameCall(this.arrange), this);
    const touches = this.getComponentWithName('touch', TouchEventHandler);
    if (!touches) return;
    const slip = new SlippedTap();
    let dragStartParams: TutorialParams | undefined;
    // The close button is tested first, so a tap on it leaves the tutorial and is not passed to
    // the step.
    const touch = (point: Point) => {
      if (this.isCloseButtonAt(point)) Entry.getManager('GuideManager')?.leave();
      else this.params?.onTutorialTouch(point);
    };
    touches.delegate = {
      letsThrough: (start) => this.isCloseButtonAt(start),
      onTouch: touch,
      onDragStart: (start) => {
        slip.begin();
        // Remembered because the end of a drag can complete the step, and the next step may then
        // already be open when the slipped tap is checked.
        dragStartParams = this.params;
        this.params?.onTutorialDragStart(start);
      },
      onDragMove: (start, current, delta) => this.params?.onTutorialDragMove(start, current, delta),
      onDragEnd: (start, end) => {
        this.params?.onTutorialDragEnd(start, end);
        // If the finger moves a little during a tap, the tap arrives as a drag. It still counts as a tap, unless the
        // step has changed in the meantime.
        if (dragStartParams === this.params && this.isClickStep && slip.isSlippedTap(start, end)) touch(start);
      },
      // A cancelled drag is reported as ending where it started, so a drag action still gets its
      // end call and can drop the item at its origin. It never counts as a tap.
      onDragCancel: (start) => this.params?.onTutorialDragEnd(start, start),
    };
  }

  /**
   * The order matters. `has` and the getters read `params`, so it is stored first. The prompt must
   * be active and have its text before `arrange`, which skips an inactive prompt and sizes its
   * background by the text width. Automatic actions start last, when the step is laid out.
   */
  override onOpen(params: TutorialParams): void {
    this.params = params;
    this.setNodeActive('touch', true);
    const touches = this.getComponentWithName('touch', TouchEventHandler);
    if (touches) touches.blockEvent = params.blockEvent;
    this.handleOverlay(params);
    this.handleNPC(params);
    this.handleHand();
    this.setNodeActive('arrow', this.has(TutorialOption.Arrow));
    this.handlePrompt(params);
    this.arrange();
    if (this.has(TutorialOption.Auto)) params.onTutorialRunActions(true);
  }

  /** Updates the layout after the targets have moved. */
  updateTargets(params: TutorialParams): void {
    this.params = params;
    this.arrange();
  }

  override onClose(): void {
    // The movement of a drag step repeats forever, so it would go on after closing if it were not
    // stopped here.
    this.stopHand();
    this.setNodeActive('touch', false);
  }

  /** Closes the overlay and hides its content. */
  clean(): void {
    for (const name of ['stencil', 'npc', 'hand', 'touch', 'prompt']) this.setNodeActive(name, false);
    // This also makes the controller forget the step, so a character that is still loading does
    // not open the overlay again.
    this.viewController?.hideView();
  }

  /**
   * Lasts only until the next step opens, because `onOpen` sets `blockEvent` again from the
   * parameters.
   */
  letTouchesThrough(): void {
    const touches = this.getComponentWithName('touch', TouchEventHandler);
    if (touches) touches.blockEvent = false;
  }

  disableBlockEvent(): void {
    this.setNodeActive('touch', false);
    this.clean();
  }

  /**
   * Resolves when the slowest part is done. With a speaker this takes 0.55 seconds: 0.3 of
   * waiting, 0.1 of growing and 0.15 of shrinking. Parts that the step does not use add a falsy
   * value, which counts as finished at once. The `touch` node stays active.
   */
  async playDisappearAnimation(): Promise<void> {
    await Promise.all([
      this.hideSpeaker(),
      this.fade('hand', 0, 0.05),
      this.params?.overlay && this.fade('stencil', 0, 0.3),
      this.has(TutorialOption.Prompt) && this.pop('prompt', [0.1, 1.2], [0.1, 0]),
    ]);
  }

  /**
   * True if `point` is on a close button below the overlay, and not on a target. In steps that block touches, this is
   * false until `isRookieGuideExecuted()` is true.
   */
  private isCloseButtonAt(point: Point): boolean {
    if (!this.params || (this.params.blockEvent && !GuideTrigger.isRookieGuideExecuted())) return false;
    if (this.params.targets.some((target) => target.contains(point))) return false;
    // Only the first node outside the overlay's own tree is examined. If it is not a close button,
    // the nodes after it are not considered.
    const below = engine.touches.nodesAt(point).find((node) => !this.node?.isAncestorOf(node));
    return Boolean(below?.getComponent(Button) && isCloseButton(below));
  }

  /**
   * Options are single bits that can be combined. For example, 6 & 2 is 2, so that bit is set,
   * while 6 & 1 is 0. Without parameters, no option is set.
   */
  private has(option: TutorialOption): boolean {
    return ((this.params?.option ?? 0) & option) !== 0;
  }

  private handleOverlay({ overlay, overlayAlpha }: TutorialParams): void {
    this.setNodeActive('stencil', overlay);
    if (!overlay) return;
    // The stencil always fades in from 0 to 255, while the `overlay` node keeps the darkness that
    // the step asks for.
    this.setOpacity('stencil', 0);
    this.setOpacity('overlay', overlayAlpha);
    void this.fade('stencil', 255, 0.25);
  }

  /** Positions the parts of the overlay for the current targets and screen size. */
  private arrange(): void {
    const { params, node } = this;
    if (!params || !node) return;
    const area = node.bounds;
    const holes = params.holes.map((hole) => this.shapeToLocal(hole));
    const outlines = holes.map((hole) => outline(hole, area));
    const stencil = this.getComponentWithName('stencil', StencilMask);
    if (stencil) stencil.shapes = outlines;
    // The keys of `RING_WIDTHS` are node names. Each ring has a second drawing with the suffix
    // `_soft`, which is 0.7 wider, so a width of 3 would get an edge at 3.7.
    for (const [name, more] of Object.entries(RING_WIDTHS)) {
      this.drawRing(name, outlines, more);
      this.drawRing(`${name}_soft`, outlines, more + EDGE_WIDTH);
    }
    const [start, end] = [node.toLocal(params.clickAtLocation), node.toLocal(params.dragEndLocation)];
    // In a click step the hand starts and ends at the same point. A step without a click or drag
    // gets no hand, and the prompt and speaker are then placed without regard to one.
    const hand = this.hasHand ? placeHand(start, this.isClickStep ? start : end, area) : undefined;
    if (hand) this.moveHand(hand);
    const boxes = holes.map(boxOf);
    const group = this.getNodeWithName('npc');
    // The speaker keeps clear of the targets only if the overlay or a hand draws attention to
    // them. The order area is always added.
    const taken = [...(params.overlay || hand ? boxes : []), ...this.orderAreas];
    if (group) group.y = placeSpeaker(params.npcLocation.y, taken, hand, area);
    this.movePrompt(start, boxes.slice(1), hand);
  }

  /**
   * Area of the order that the speaking character should not cover: the leftmost ready order, or the leftmost order if
   * none is ready. Empty if no board is visible.
   */
  private get orderAreas(): readonly Rect[] {
    const screen = boardScreen();
    const orderRect = screen?.isActive() ? screen.firstTaskWorldRect : undefined;
    // An order area of width 0 is treated like a missing one.
    return orderRect?.width ? [boxOf(this.shapeToLocal(orderRect))] : [];
  }

  private drawRing(name: string, outlines: readonly Outline[], more: number): void {
    const ring = this.getComponentWithName(name, Drawing);
    if (ring) ring.shapes = outlines.map((shape) => createWiderOutline(shape, more));
  }

  /**
   * Only the center is converted. Radius, width and height are kept, which relies on the overlay
   * having the same scale as the coordinates of the targets.
   */
  private shapeToLocal(shape: Shape): Shape {
    const { x, y } = this.node?.toLocal(centerOf(shape)) ?? centerOf(shape);
    if (shape instanceof Circle) return new Circle(x, y, shape.radius);
    return rectAround({ x, y }, shape.width, shape.height);
  }

  private handleNPC(params: TutorialParams): void {
    const hasSpeaker = this.has(TutorialOption.NPC);
    this.setNodeActive('npc', hasSpeaker);
    this.setNodeActive('go_on', false);
    const group = this.getNodeWithName('npc');
    if (!hasSpeaker || !group) return;
    this.showSpeaker(params.npcSpine);
    const text = this.getComponentWithName('text', i18nRichText);
    if (text) {
      text.i18nParams = params.npcLanguageParams;
      text.string = params.npcSpeakLanguage;
    }
    this.setNodeActive('dialog', !params.npcImage);
    this.setNodeActive('paper', !params.npcImage);
    this.setNodeActive('image', Boolean(params.npcImage));
    // Not awaited, so the speaker starts to appear while the picture is still loading.
    if (params.npcImage) void this.showPicture(params.npcImage);
    void this.speak();
  }

  /** Shows the character first, then the text or the picture. */
  private async speak(): Promise<void> {
    // `GoNextAction` reads this flag and ignores touches in forced steps while it is false. That
    // lasts about 0.65 seconds, the time of the bubble: 0.3 of waiting, then 0.2 and 0.15 of
    // animation.
    this.hasSpoken = false;
    playSound(SOUNDS.speech);
    await Promise.all([
      this.pop('role', [0.2, 1.25], [0.1, 1]),
      this.pop('paper', [0.2, 1.03], [0.1, 1]),
      this.pop(this.bubble, [0.2, 1.25], [0.15, 1], 0.3),
    ]);
    this.hasSpoken = true;
    // If no hand points at a target, the player can tap anywhere.
    this.setNodeActive('go_on', !this.hasHand && this.params?.overlay === true);
  }

  /**
   * Derived from the parameters, so that the node that disappears is the one that appeared.
   */
  private get bubble(): string {
    return this.params?.npcImage ? 'image' : 'dialog';
  }

  private showSpeaker(type: number): void {
    const data = (this.viewController as TutorialViewController | undefined)?.getNpcSpineData(type);
    const figure = this.getComponentWithName('role', Skeleton);
    // The name follows the skeleton that is really available. Type 3 gives `npc_3` once its
    // skeleton is loaded, but `npc_1` if loading failed or took too long. Type 6 has no skeleton
    // in the controller's table and also gives `npc_1`.
    this.write('speaker', `npc_${data ? type : 1}`);
    if (!figure) return;
    if (data) {
      figure.data = data;
      // Set for each loaded character, including those with offset 0, so that the offset of an
      // earlier one does not remain.
      figure.node.position = { x: type === 5 ? 55 : type === 10 ? -15 : 0, y: 0 };
    }
    // The default character plays `NormalIdle2` once, before it repeats `NormalIdle1`.
    else figure.setAnimation('NormalIdle2');
    figure.addAnimation('NormalIdle1', true);
  }

  /**
   * The caller does not wait for the result, so errors are caught here instead of becoming
   * unhandled rejections. After a failure, the sprite keeps its previous frame.
   */
  private async showPicture(name: string): Promise<void> {
    try {
      const path = `${this.viewPrefabDirectory()}/textures/${name}`;
      const frame = await Entry.getManager(AssetsManager)?.loadSpriteFrameAsync(path);
      const sprite = this.getComponentWithName('image', Sprite);
      if (sprite) sprite.spriteFrame = frame;
    } catch (error) {
      Logger.error(`The picture "${name}" of a tutorial step could not be loaded.`, error);
    }
  }

  /**
   * Reverses the order of appearing: the text or picture shrinks first, and the character and
   * paper follow 0.3 seconds later.
   */
  private async hideSpeaker(): Promise<void> {
    if (!this.has(TutorialOption.NPC)) return;
    this.setNodeActive('go_on', false);
    await Promise.all([
      this.pop(this.bubble, [0.2, 1.25], [0.15, 0]),
      this.pop('role', [0.1, 1.25], [0.15, 0], 0.3),
      this.pop('paper', [0.1, 1.03], [0.15, 0], 0.3),
    ]);
  }

  private get isClickStep(): boolean {
    return this.has(TutorialOption.Click);
  }

  private get hasHand(): boolean {
    return this.isClickStep || this.has(TutorialOption.Drag);
  }

  private handleHand(): void {
    this.setNodeActive('hand', this.hasHand);
    // Needed because `playDisappearAnimation` leaves the hand at opacity 0.
    this.setOpacity('hand', 255);
    if (this.hasHand)
      void this.getComponentWithName('hand_icon', Skeleton)?.play(this.isClickStep ? 'click' : 'stay', true);
  }

  private moveHand({ start, end, scaleX, scaleY }: Hand): void {
    const hand = this.getNodeWithName('hand');
    if (!hand) return;
    // Each new layout comes through here, so the old movement is stopped before it can compete
    // with the new one.
    tweens.stopAllByTarget(hand);
    hand.position = start;
    hand.scaleX = scaleX;
    hand.scaleY = scaleY;
    if (this.isClickStep) return;
    // One round takes about 0.93 seconds: a short rest at the start, half a second of movement,
    // and a rest at the end.
    tween(hand)
      .delay(5 / 30)
      .to(0.5, end)
      .delay(8 / 30)
      .call(() => {
        // Without this jump, the next round would begin at the end point and the hand would no
        // longer move.
        hand.position = start;
      })
      .repeatForever()
      .start();
  }

  private stopHand(): void {
    const hand = this.getNodeWithName('hand');
    if (!hand) return;
    tweens.stopAllByTarget(hand);
    hand.position = ZERO;
  }

  private handlePrompt({ npcSpeakLanguage }: TutorialParams): void {
    const hasPrompt = this.has(TutorialOption.Prompt);
    this.setNodeActive('prompt', hasPrompt);
    if (!hasPrompt) return;
    this.write('prompt_text', npcSpeakLanguage);
    void this.pop('prompt', [0.1, 1.2], [0.1, 1]);
    playSound(SOUNDS.prompt);
  }

  /**
   * The origin of the prompt is the tip of its tail, and its parts are placed relative to that.
   * With a background 40 high above the target, the background's center is at y = 33, which leaves
   * 13 for the tail. Below the target, the signs are reversed.
   */
  private movePrompt(target: Point, holes: readonly Rect[], hand: Hand | undefined): void {
    const [prompt, background, tail] = ['prompt', 'prompt_paper', 'prompt_tail'].map((name) =>
      this.getNodeWithName(name),
    );
    if (!prompt?.active || !background || !tail || !this.node) return;
    const { width: textWidth = 0 } = this.getNodeWithName('prompt_text') ?? {};
    background.width = textWidth + 2 * PROMPT_END_WIDTH;
    const { width, height } = background;
    const { tip, shift, isAbove } = placePrompt(target, holes, hand, this.node.bounds, {
      width,
      height: height + TAIL_HEIGHT,
    });
    prompt.position = tip;
    background.position = { x: shift, y: (isAbove ? 1 : -1) * (height / 2 + TAIL_HEIGHT) };
    const corner = width / 2 - PROMPT_END_WIDTH;
    // The tail stays at the tip unless the background is shifted too far, and then it stops before
    // the rounded end. With `corner` 50 and `shift` 70, the allowed range is 20 to 120, so the
    // tail moves to 20.
    tail.position = { x: clamp(0, shift - corner, shift + corner), y: (isAbove ? 1 : -1) * (TAIL_HEIGHT + 2) };
    tail.scaleY = isAbove ? 1 : -1;
  }

  private write(name: string, key: string): void {
    const label = this.getComponentWithName(name, i18nLabel);
    if (label) label.string = key;
  }

  private setOpacity(name: string, opacity: number): void {
    const opacityComponent = this.getComponentWithName(name, Opacity);
    if (opacityComponent) opacityComponent.opacity = opacity;
  }

  /**
   * The animation belongs to the opacity component, not to the node. Stopping it therefore leaves
   * the movement or scaling of the same node running, and the reverse.
   */
  private async fade(name: string, opacity: number, seconds: number): Promise<void> {
    const opacityComponent = this.getComponentWithName(name, Opacity);
    if (!opacityComponent) return;
    tweens.stopAllByTarget(opacityComponent);
    await tween(opacityComponent).to(seconds, { opacity }).finished();
  }

  /**
   * Animates the scale of a node to `larger`, then to `last`. If `last` is above 0, the node appears, so its scale
   * starts at 0.
   */
  private async pop(
    name: string,
    [first, larger]: readonly [number, number],
    [then, last]: readonly [number, number],
    wait = 0,
  ): Promise<void> {
    const node: Node | undefined = this.getNodeWithName(name);
    if (!node) return;
    tweens.stopAllByTarget(node);
    // Set before the delay, so the node stays invisible while it waits. A node that disappears
    // keeps its current scale and first grows to `larger`.
    if (last > 0) node.scale = 0;
    const easing = 'sineOut';
    await tween(node)
      .delay(wait)
      .to(first, { scale: larger }, { easing })
      .to(then, { scale: last }, { easing })
      .finished();
  }
}

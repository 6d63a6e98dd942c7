import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { Drawing } from '#engine/components/Drawing';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { type Shape as Outline, StencilMask } from '#engine/components/StencilMask';
import { Circle, type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween, tweens } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { centerOf, type Shape, TutorialOption, type TutorialParams } from './TutorialParams';
import type { TutorialViewController } from './TutorialViewController';

/** How far each ring reaches beyond its hole. */
const RINGS = { rim_outer: 15, rim: 11, rim_inner: 2 } as const;
const ROUND = 18;
const PROMPT_ABOVE = 70;
const PROMPT_ABOVE_HAND = 235;
const PROMPT_RIM = 12;
const LOW = 120;
/** How far the hand reaches to the side. */
const HAND = 110;

@registerClass('TutorialView')
export class TutorialView extends BaseView {
  private params: TutorialParams | undefined;

  viewPrefabDirectory(): string {
    return 'gameassets/-views/tutorial';
  }

  onInit(): void {
    const touches = this.getComponentWithName('touch', TouchEventHandler);
    if (!touches) return;
    touches.delegate = {
      onTouch: (point) => this.params?.onTutorialTouch(point),
      onDragStart: (start) => this.params?.onTutorialDragStart(start),
      onDragMove: (start, current, delta) => this.params?.onTutorialDragMove(start, current, delta),
      onDragEnd: (start, end) => this.params?.onTutorialDragEnd(start, end),
    };
  }

  onOpen(params: TutorialParams): void {
    this.params = params;
    this.setNodeActive('touch', true);
    const touches = this.getComponentWithName('touch', TouchEventHandler);
    if (touches) touches.blockEvent = params.blockEvent;
    this.handleOverlay(params);
    this.handleNPC(params);
    this.handleHand(params);
    this.setNodeActive('arrow', this.has(TutorialOption.Arrow));
    this.handlePrompt(params);
    if (this.has(TutorialOption.Auto)) params.onTutorialRunActions(true);
  }

  onClose(): void {
    this.stopHand();
    this.setNodeActive('touch', false);
  }

  onDestroy(): void {}

  /** Resets the overlay and hides it. */
  clean(): void {
    for (const name of ['stencil', 'npc', 'hand', 'touch', 'prompt']) this.setNodeActive(name, false);
    this.viewController?.hideView();
  }

  disableBlockEvent(): void {
    this.setNodeActive('touch', false);
    this.clean();
  }

  async playDisappearAnimation(): Promise<void> {
    await Promise.all([
      this.npcLeaves(),
      this.fade('hand', 0, 0.05),
      this.params?.overlay && this.fade('stencil', 0, 0.3),
      this.has(TutorialOption.Prompt) && this.pop('prompt', [0.1, 1.2], [0.1, 0]),
    ]);
  }

  private has(option: TutorialOption): boolean {
    return ((this.params?.option ?? 0) & option) !== 0;
  }

  private handleOverlay({ overlay, overlayAlpha, holes }: TutorialParams): void {
    this.setNodeActive('stencil', overlay);
    if (!overlay) return;
    const stencil = this.getComponentWithName('stencil', StencilMask);
    if (stencil) stencil.shapes = holes.map((hole) => this.outline(hole, 0));
    for (const [name, more] of Object.entries(RINGS)) {
      const ring = this.getComponentWithName(name, Drawing);
      if (ring) ring.shapes = holes.map((hole) => this.outline(hole, more));
    }
    this.setOpacity('stencil', 0);
    this.setOpacity('overlay', overlayAlpha);
    void this.fade('stencil', 255, 0.25);
  }

  /** Cells and round buttons get a ring, larger things a frame. */
  private outline(shape: Shape, more: number): Outline {
    const { x, y } = this.toLocal(centerOf(shape));
    if (shape instanceof Circle) return { kind: 'circle', x, y, radius: shape.radius + more };
    const { width, height } = shape;
    const side = Math.max(width, height);
    if (side <= 135 && Math.min(width, height) > side * 0.8) return { kind: 'circle', x, y, radius: side / 2 + more };
    const size = { width: width + 2 * more, height: height + 2 * more };
    return { kind: 'rect', x: x - size.width / 2, y: y - size.height / 2, ...size, radius: ROUND + more };
  }

  private isLow(y: number): boolean {
    return y < LOW - this.height / 2;
  }

  private toLocal(point: Point): Point {
    return this.node?.toLocal(point) ?? point;
  }

  private handleNPC(params: TutorialParams): void {
    const shows = this.has(TutorialOption.NPC);
    this.setNodeActive('npc', shows);
    const group = this.getNodeWithName('npc');
    if (!shows || !group) return;
    this.dress(params.npcSpine);
    group.y = params.npcLocation.y;
    const text = this.getComponentWithName('text', i18nRichText);
    if (text) {
      text.i18nParams = params.npcLanguageParams;
      text.string = params.npcSpeakLanguage;
    }
    this.setNodeActive('dialog', !params.npcImage);
    this.setNodeActive('image', Boolean(params.npcImage));
    if (params.npcImage) void this.showPicture(params.npcImage);
    void this.pop('role', [0.2, 1.25], [0.1, 1]);
    void this.pop(this.bubble, [0.2, 1.25], [0.15, 1], 0.3);
  }

  private get bubble(): string {
    return this.params?.npcImage ? 'image' : 'dialog';
  }

  private dress(type: number): void {
    const data = (this.viewController as TutorialViewController | undefined)?.getNpcSpineData(type);
    const figure = this.getComponentWithName('role', Skeleton);
    this.write('speaker', `npc_${data ? type : 1}`);
    if (!data || !figure) return;
    figure.data = data;
    void figure.play('NormalIdle1', true);
    figure.node.position = { x: type === 5 ? 55 : type === 10 ? -15 : 0, y: 0 };
  }

  private async showPicture(name: string): Promise<void> {
    try {
      const path = `${this.viewPrefabDirectory()}/textures/${name}`;
      const frame = await Entry.getManager(AssetsManager)?.loadSpriteFrameAsync(path);
      const sprite = this.getComponentWithName('image', Sprite);
      if (sprite) sprite.spriteFrame = frame;
    } catch (error) {
      Logger.error(`The picture "${name}" of a guide is missing.`, error);
    }
  }

  private async npcLeaves(): Promise<void> {
    if (!this.has(TutorialOption.NPC)) return;
    await Promise.all([this.pop(this.bubble, [0.2, 1.25], [0.15, 0]), this.pop('role', [0.1, 1.25], [0.15, 0], 0.3)]);
  }

  private handleHand({ clickAtLocation, dragEndLocation }: TutorialParams): void {
    const hand = this.getNodeWithName('hand');
    const clicks = this.has(TutorialOption.Click);
    const drags = !clicks && this.has(TutorialOption.Drag);
    this.setNodeActive('hand', clicks || drags);
    if (!hand || !(clicks || drags)) return;
    this.setOpacity('hand', 255);
    tweens.stopAllByTarget(hand);
    const start = this.toLocal(clickAtLocation);
    const end = drags ? this.toLocal(dragEndLocation) : start;
    hand.position = start;
    // It comes from the right below, unless it would lie beyond an edge.
    hand.scaleX = Math.max(start.x, end.x) > this.width / 2 - HAND ? -1 : 1;
    hand.scaleY = this.isLow(Math.min(start.y, end.y)) ? -1 : 1;
    void this.getComponentWithName('hand_icon', Skeleton)?.play(clicks ? 'click' : 'stay', true);
    if (!drags) return;
    tween(hand)
      .delay(5 / 30)
      .to(0.5, end)
      .delay(8 / 30)
      .call(() => {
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

  private handlePrompt({ clickAtLocation, npcSpeakLanguage }: TutorialParams): void {
    const shows = this.has(TutorialOption.Prompt);
    this.setNodeActive('prompt', shows);
    const prompt = this.getNodeWithName('prompt');
    if (!shows || !prompt) return;
    const { x, y } = this.toLocal(clickAtLocation);
    const room = Math.max(0, (this.width - prompt.width) / 2 - PROMPT_RIM);
    const above = this.isLow(y) ? PROMPT_ABOVE_HAND : PROMPT_ABOVE;
    prompt.position = { x: Math.min(room, Math.max(-room, x)), y: y + above };
    this.write('prompt_text', npcSpeakLanguage);
    void this.pop('prompt', [0.1, 1.2], [0.1, 1]);
  }

  private write(name: string, key: string): void {
    const label = this.getComponentWithName(name, i18nLabel);
    if (label) label.string = key;
  }

  private setOpacity(name: string, opacity: number): void {
    const light = this.getComponentWithName(name, Opacity);
    if (light) light.opacity = opacity;
  }

  private async fade(name: string, opacity: number, seconds: number): Promise<void> {
    const light = this.getComponentWithName(name, Opacity);
    if (!light) return;
    tweens.stopAllByTarget(light);
    await tween(light).to(seconds, { opacity }).finished();
  }

  /** Over a larger scale to the last one; what appears starts from nothing. */
  private async pop(
    name: string,
    [first, larger]: readonly [number, number],
    [then, last]: readonly [number, number],
    wait = 0,
  ): Promise<void> {
    const node: Node | undefined = this.getNodeWithName(name);
    if (!node) return;
    tweens.stopAllByTarget(node);
    if (last > 0) node.scale = 0;
    const easing = 'sineOut';
    await tween(node)
      .delay(wait)
      .to(first, { scale: larger }, { easing })
      .to(then, { scale: last }, { easing })
      .finished();
  }
}

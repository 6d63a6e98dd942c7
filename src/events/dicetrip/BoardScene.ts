import { isMe } from '#data/isMe';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import type { RankEntry } from '#schema/pb';
import { Bubble, Elk, type FieldFigure } from './FieldFigures';
import { Pawn } from './Pawn';
import { setTripPicture } from './setTripPicture';
import { fieldOf, type Trip } from './Trip';
import type { FieldEffect, Leg, ObjectMove, TripBoard } from './TripBoard';
import type { Field } from './TripMap';
import { canMove, isBubble, MonopolyEventType, type Thing, triggersInPassing } from './things';

/** Distance between the figures of the other players on a field, and their distance behind the center of the field. */
const [PAWN_DISTANCE_X, PAWN_OFFSET_Y] = [30, 10];
/** True for objects that are a picture on the tile. All others are separate figures. */
const isTilePicture = (thing: Thing): boolean => !isBubble(thing) && !canMove(thing) && thing.eventType !== OLD_MAN;
const OLD_MAN = MonopolyEventType.END_SCORE;

/** Shows the board with its objects and the players. It does not change the save. */
export class BoardScene {
  private readonly tiles = new Map<string, Node>();
  private readonly pawns = new Map<string, Pawn>();
  /** The bubbles and elks, by the id of their field. */
  private readonly figures = new Map<string, FieldFigure>();
  private oldMan: Skeleton | undefined;

  constructor(
    private readonly page: BaseView,
    private readonly trip: Trip,
  ) {}

  /** Draws the board, and removes what was drawn before. */
  show(board: TripBoard): void {
    this.clear();
    for (const field of [...board.map.fields].sort((a, b) => b.y - a.y)) this.addField(field, board.thingAt(field.id));
    for (const player of this.trip.players) this.addPawn(player);
    this.hideTakenBubbles();
    this.showTimes();
    this.sortByDepth();
  }

  get ownPawn(): Pawn | undefined {
    return [...this.pawns].find(([userId]) => isMe({ userId }))?.[1];
  }

  bubbleAt(field: string): Bubble | undefined {
    const figure = this.figures.get(field);
    return figure instanceof Bubble ? figure : undefined;
  }

  elkAt(field: string): Elk | undefined {
    const figure = this.figures.get(field);
    return figure instanceof Elk ? figure : undefined;
  }

  /** An elk on the board, for the tutorial. */
  get elk(): Elk | undefined {
    return [...this.figures.values()].find((each) => each instanceof Elk);
  }

  get oldManArea(): Node | undefined {
    return this.page.getNodeWithName('figure_layer')?.find('monopoly_santa')?.find('guide');
  }

  /** Moves the player's figure along a path. It stops wherever something happens, until `onEffect` has resolved. */
  async travel({ path, effects }: Leg, onEffect: (effect: FieldEffect) => Promise<void>): Promise<void> {
    const { ownPawn } = this;
    if (!ownPawn) return;
    ownPawn.field = path.at(-1) ?? ownPawn.field;
    await ownPawn.crouch();
    let isFirstHop = true;
    for (const [i, field] of path.entries()) {
      const effect = effects.find((each) => each.field === field);
      const stops = i === path.length - 1 || (effect !== undefined && triggersInPassing(effect.thing));
      await ownPawn.hopTo(this.fieldPosition(field), stops ? 'last' : isFirstHop ? 'first' : 'middle', () =>
        this.pressTile(field),
      );
      if (!ownPawn.isValid()) return;
      this.sortByDepth();
      isFirstHop = stops;
      if (effect) await onEffect(effect);
    }
    if (ownPawn.isValid()) ownPawn.playIdle();
  }

  /** Shows the bubble of this field again if no player stands there any more. */
  showFreeBubble(field: string): void {
    const bubble = this.bubbleAt(field);
    if (bubble?.isHidden && !this.isTaken(field)) void bubble.appear();
  }

  async moveFigure({ from, to }: ObjectMove): Promise<void> {
    const figure = this.figures.get(from);
    if (!figure || from === to) return;
    this.figures.delete(from);
    this.figures.set(to, figure);
    await figure.moveTo(this.fieldPosition(to));
    if (!figure.isValid()) return;
    this.showTimes();
    this.sortByDepth();
  }

  async flashAt(field: string): Promise<void> {
    const node = this.page.getNodeWithName('event_light');
    const spine = node?.getComponent(Skeleton);
    if (!node || !spine) return;
    node.position = this.fieldPosition(field);
    node.active = true;
    playSound(AudioPath.GET_FRIENDGIFTS);
    await spine.play('idle');
    if (node.isValid) node.active = false;
  }

  /** Lets the bear on the board cheer until `run` has ended. `run` gets the position of the bear. */
  async whileCheering(run: (from: Point) => Promise<void>): Promise<void> {
    const { oldMan } = this;
    if (!oldMan) return;
    oldMan.setAnimation('idle2', true);
    await run(oldMan.node.worldPosition);
    if (oldMan.isValid) oldMan.setAnimation('idle1', true);
  }

  /** Moves the figures of the other players to their new fields, or to the podium. */
  moveOthers(): void {
    const left = new Set<string>();
    for (const player of this.trip.players) {
      const pawn = this.pawns.get(player.userId);
      if (!pawn || isMe(player)) continue;
      const field = this.fieldOfPlayer(player);
      if (pawn.field === field) continue;
      left.add(pawn.field);
      pawn.field = field;
      void pawn.blinkTo(this.positionOfPlayer(player)).then(() => this.sortByDepth());
    }
    this.hideTakenBubbles();
    for (const field of left) this.showFreeBubble(field);
  }

  async moveToPodium(place: number): Promise<void> {
    const { ownPawn } = this;
    if (!ownPawn) return;
    ownPawn.field = '';
    await ownPawn.blinkTo(this.podium(place));
  }

  fieldPosition(field: string): Point {
    return this.trip.board?.map.at(field) ?? ZERO;
  }

  showTimes(): void {
    for (const [field, figure] of this.figures) figure.showTime(this.trip.board?.leavesAt(field));
  }

  // ---- Fields and objects

  private addField({ id, kind, x, y }: Field, thing: Thing | undefined): void {
    const node = this.add('monopoly_grid', 'grid_layer');
    if (!node) return;
    node.position = { x, y };
    this.tiles.set(id, node);
    const sign = kind === 's' ? 'flag' : thing && isTilePicture(thing) ? `event_${thing.eventType}` : '';
    this.showPicture(node.find('tile'), `grid_${kind}_${kind === 'g' ? (thing?.groundColor ?? 0) : 0}`);
    this.showPicture(node.find('event'), sign);
    if (thing) this.addFigure(id, thing);
  }

  private addFigure(field: string, thing: Thing): void {
    const place = this.fieldPosition(field);
    if (isBubble(thing)) {
      const node = this.add('monopoly_bubble', 'figure_layer');
      if (!node) return;
      const bubble = new Bubble(this.page, node, place);
      bubble.showReward(thing.eventType);
      this.figures.set(field, bubble);
    } else if (canMove(thing)) {
      const node = this.add('monopoly_elk', 'figure_layer');
      if (node) this.figures.set(field, new Elk(this.page, node, place));
    } else if (thing.eventType === OLD_MAN) {
      const node = this.add('monopoly_santa', 'figure_layer');
      if (node) node.position = { x: place.x - 8, y: place.y + 22 };
      this.oldMan = node?.getComponentInChildren(Skeleton);
    }
  }

  private add(template: string, layer: string): Node | undefined {
    const prefab = this.page.getPrefabWithName(template);
    const parent = this.page.getNodeWithName(layer);
    if (!prefab || !parent) return undefined;
    const node = instantiate(prefab);
    parent.addChild(node);
    return node;
  }

  private showPicture(node: Node | undefined, picture: string): void {
    if (node) node.active = picture !== '' && setTripPicture(this.page, node.getComponent(Sprite), picture);
  }

  private pressTile(field: string): void {
    playSound(AudioPath.CHESS_JUMPING);
    const tile = this.tiles.get(field)?.find('grid_bg');
    if (!tile) return;
    engine.tweens.stopAllByTarget(tile);
    tile.y = 0;
    tween(tile).to(0.1, { y: -10 }).to(0.06, { y: 0 }).start();
  }

  // ---- Players

  private addPawn(player: RankEntry): void {
    const node = this.add('monopoly_player', 'figure_layer');
    if (!node) return;
    const pawn = new Pawn(this.page, node);
    pawn.showPlayer(player);
    pawn.field = this.fieldOfPlayer(player);
    node.position = this.positionOfPlayer(player);
    pawn.playIdle();
    this.pawns.set(player.userId, pawn);
  }

  private hasArrived({ value }: RankEntry): boolean {
    return value >= this.trip.target;
  }

  /** Returns the id of the field on which the player stands. Empty if the player has reached the podium. */
  private fieldOfPlayer(player: RankEntry): string {
    if (this.hasArrived(player)) return '';
    return this.trip.board?.map.at(isMe(player) ? this.trip.record.selfGridId : fieldOf(player))?.id ?? '';
  }

  /**
   * Returns the position of a player's figure. On a field, the player's own figure stands in front, and the other
   * players' figures stand side by side behind it.
   */
  private positionOfPlayer(player: RankEntry): Point {
    if (this.hasArrived(player)) return this.podium(player.rankId);
    const place = this.fieldPosition(this.fieldOfPlayer(player));
    if (isMe(player)) return place;
    const others = this.trip.players.filter((each) => !isMe(each)).map(({ userId }) => userId);
    return { x: place.x + (others.sort().indexOf(player.userId) - 1) * PAWN_DISTANCE_X, y: place.y + PAWN_OFFSET_Y };
  }

  private podium(place: number): Point {
    return this.page.getNodeWithName(`rank_${place}`)?.position ?? ZERO;
  }

  private isTaken(field: string): boolean {
    return [...this.pawns.values()].some((pawn) => pawn.field === field);
  }

  /** Hides the bubbles on fields where a player stands. */
  private hideTakenBubbles(): void {
    for (const [field, figure] of this.figures) {
      if (figure instanceof Bubble && this.isTaken(field)) figure.isHidden = true;
    }
  }

  /**
   * Puts figures in front of those that are further up on the board. The player's own figure is in front of others on
   * the same field.
   */
  private sortByDepth(): void {
    const layer = this.page.getNodeWithName('figure_layer');
    const ownNode = this.ownPawn?.node;
    const depth = (node: Node) => (node === ownNode ? node.y - 10 : node.y);
    [...(layer?.children ?? [])]
      .sort((a, b) => depth(b) - depth(a))
      .forEach((node, i) => {
        node.siblingIndex = i;
      });
  }

  private clear(): void {
    for (const view of [...this.pawns.values(), ...this.figures.values()]) view.destroy();
    for (const layer of ['grid_layer', 'figure_layer', 'countdown_layer'])
      this.page.getNodeWithName(layer)?.destroyAllChildren();
    this.tiles.clear();
    this.pawns.clear();
    this.figures.clear();
    this.oldMan = undefined;
  }
}

/*
 * Moves the card nodes of the wish page through a sequence: `showCards` resets them and sets their
 * pictures, `moveToTable` turns them over and lays them down, and `moveIntoBall` gathers them and
 * shrinks them into the ball. Both moves resolve when the last card has arrived, so a caller can
 * await one before starting the next. Nodes are looked up by name on each use, and a card without
 * a node is left out.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { showFace } from '../art/face';
import type { CardData } from '../records/CardData';
import type { CardDivinationView } from './CardDivinationView';

const NODE_SUFFIXES = ['01', '02', '03'] as const;
type NodeSuffix = (typeof NODE_SUFFIXES)[number];
/**
 * Multiplied by index - 1, so the cards lie at -20, 0 and 20 degrees. `MERGE_ANGLE` works the same
 * way.
 */
const FAN_ANGLE = 20;
const MERGE_ANGLE = 50;
const SCALES = { raised: 0.8, onTable: 0.67 } as const;

/** Returns a tween that rotates a node quickly to both sides, `times` times. The caller must start it. */
export function shake(node: Node, times: number, angle = node.angle): Tween<Node> {
  // The targets are fixed at the call, and the node ends at `angle - 3`, not at its first angle. A
  // card at 20 swings between 23 and 17, and the next tween has to set the angle again.
  return tween(node)
    .to(0.05, { angle: angle + 3 })
    .to(0.05, { angle: angle - 3 })
    .repeat(times);
}

/**
 * Animates the three given cards on the wish page: they turn over and move to the table, later into the crystal ball.
 */
export class TableCards {
  private readonly startPositions = new Map<Node, Point>();

  constructor(private readonly page: CardDivinationView) {
    // Must run before any animation, because `reset` returns the cards to the positions read here.
    for (const [card] of this.listCards()) this.startPositions.set(card, card.position);
  }

  set areVisible(areVisible: boolean) {
    this.page.setNodeActive('mat_selected_cardtemps', areVisible);
  }

  reset(): void {
    for (const [card] of this.listCards()) {
      const [front, back] = [card.find('positive'), card.find('back')];
      // The two faces have tweens of their own. Stopping only the card would let a half-done flip
      // continue after the reset.
      for (const each of [card, front, back]) if (each) engine.tweens.stopAllByTarget(each);
      Object.assign(card, { position: this.startPositions.get(card) ?? ZERO, angle: 0, scale: SCALES.raised });
      if (front) front.scaleX = 1;
      if (back) back.scaleX = 0;
    }
  }

  showCards(materials: readonly CardData[]): void {
    this.reset();
    for (const [node, , i] of this.listCards()) {
      const card = materials[i];
      if (!card) continue;
      showFace(node, card, this.page.getAssetWithName('card_content', SpriteAtlas));
      const back = node.find('back')?.getComponent(Sprite);
      const frame = `card_back_${card.matchType}_${card.cardType}`;
      if (back) back.spriteFrame = this.page.getAssetWithName('card_back', SpriteAtlas)?.getSpriteFrame(frame);
    }
  }

  async moveToTable(): Promise<void> {
    const landings = this.listCards().map(([card, suffix, i]) => {
      const { x, y } = this.positionOf(card, `btnBG${suffix}`);
      const [front, back] = [card.find('positive'), card.find('back')];
      // The front narrows to nothing in 0.3 s, and only then does the back widen, which looks like
      // one turn. It relies on the widths that `reset` has set.
      if (front) tween(front).to(0.3, { scaleX: 0 }).start();
      if (back) tween(back).delay(0.3).to(0.3, { scaleX: 1 }).start();
      tween(card)
        .to(0.4, { angle: (i - 1) * FAN_ANGLE })
        .start();
      // Starts at 1.2 s, when the last card (0.8 + 0.4) reaches its point above the table.
      tween(card).delay(1.2).to(0.2, { scale: SCALES.onTable }, { easing: 'backOutIn' }).start();
      // The later start and the shorter pause cancel out: 0.6 + 0.4 + 0.5 for the first card and
      // 0.8 + 0.4 + 0.3 for the third both give 1.5 s. The cards thus set off one by one but drop
      // together and land at 1.7 s.
      return tween(card)
        .delay(0.6 + 0.1 * i)
        .to(0.4, { x, y: y + 20 }, { easing: 'quartInOut' })
        .delay(0.5 - 0.1 * i)
        .to(0.2, { x, y }, { easing: 'circOut' })
        .start()
        .finished();
    });
    this.playSoundLater(0.3, AudioPath.FLY_DOWN);
    this.playSoundLater(1.2, AudioPath.FLIP);
    // The other tweens need no waiting, as they end by 1.4 s.
    await Promise.all(landings);
  }

  async moveIntoBall(ball: Node | undefined): Promise<void> {
    const flights = this.listCards().map(async ([card, suffix, i]) => {
      await tween(card)
        .to(0.5, this.positionOf(card, `body${suffix}`))
        .start()
        .finished();
      // The flights run side by side with equal durations, so the first card plays the sound for
      // all of them.
      if (i === 0) playSound(AudioPath.SHAKE);
      await shake(card, 5).start().finished();
      const meeting = { ...this.positionOf(card, `mergeTargetNode${suffix}`), angle: (i - 1) * MERGE_ANGLE };
      await tween(card).to(0.3, meeting).start().finished();
      if (i === 0) playSound(AudioPath.FLY_INTO);
      // Not awaited: it takes 0.25 s beside a flight of 0.3 s, so the card has vanished just
      // before it arrives.
      tween(card).to(0.25, { scale: 0 }).start();
      const end = ball && card.parent ? card.parent.toLocal(ball.worldPosition) : card.position;
      await tween(card).to(0.3, { x: end.x, y: end.y }, { easing: 'backInOut' }).start().finished();
    });
    await Promise.all(flights);
  }

  private playSoundLater(delay: number, path: string): void {
    this.page.delayCall(delay, () => playSound(path));
  }

  private listCards(): readonly (readonly [card: Node, place: NodeSuffix, index: number])[] {
    // The index comes from the suffix, not from the place in the result. If the second node is
    // absent, the third card still has index 2 and keeps its own material and angle.
    return NODE_SUFFIXES.flatMap((suffix, i) => {
      const card = this.page.getNodeWithName(`card_temp_container${suffix}`);
      return card ? [[card, suffix, i] as const] : [];
    });
  }

  private positionOf(card: Node, name: `${'btnBG' | 'body' | 'mergeTargetNode'}${NodeSuffix}`): Point {
    const world = this.page.getNodeWithName(name)?.worldPosition;
    // Converts to the coordinates of the card's parent, in which tweens set x and y. If the place
    // is absent, the card's own position is returned, so it stays put while the timing still
    // holds.
    return world && card.parent ? card.parent.toLocal(world) : card.position;
  }
}

/*
 * Turns a list of draws into animation steps that the caller runs one by one. Each step plays its
 * moves in a fixed order on nodes of the page and on the row of the drawn symbol. A shared counter
 * ties steps to the batch that made them: once a new batch or a reset changes it, the older steps
 * skip their remaining moves. A reset also stops running tweens, so a waiting move can end early.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import type { Draw } from './BingoController';
import { BingoResType } from './BingoData';
import type { SymbolRow } from './SymbolRow';

/** Speed factor if several cards are scratched. Cards with a seven are always shown at normal speed. */
const MULTI_DRAW_SPEED = 3;

/**
 * Animates the scratched cards one after the other: the foil comes off, the symbol moves to its row, and the next card
 * appears.
 */
export class ScratchAnimation {
  private animationNumber = 0;

  constructor(
    private readonly page: BaseView,
    private readonly rowOf: (symbol: BingoResType) => SymbolRow | undefined,
    private readonly pictureOf: (name: string) => SpriteFrame | undefined,
  ) {}

  /** Returns one animation for each card. */
  steps(draws: readonly Draw[]): readonly (() => Promise<void>)[] {
    // Each step keeps this number. A second call raises the counter, so leftover steps of the
    // first batch end without doing anything more.
    const animationNumber = ++this.animationNumber;
    return draws.map(({ symbol }, i) => async () => {
      const speed = draws.length > 1 && symbol !== BingoResType.Seven ? MULTI_DRAW_SPEED : 1;
      const row = this.rowOf(symbol);
      const hasNext = i < draws.length - 1;
      // The order matters. The symbol must land before addSymbol fills the slot, and isFull is
      // read only after that, when its move runs. The celebration empties the row, so the next
      // card finds it ready.
      const moves = [
        () => this.scratch(symbol, i === 0, speed),
        () => this.showNextCard(),
        () => this.moveToRow(symbol, row, speed),
        () => row?.addSymbol(speed),
        () => (row?.isFull ? this.celebrate(row, hasNext) : undefined),
        () => this.turnCard(speed),
      ];
      // Checks before each move, not once per card, so that a reset or a closed page takes effect
      // between two moves. A skipped step still resolves normally.
      for (const move of moves) if (animationNumber === this.animationNumber && this.page.isActive()) await move();
    });
  }

  /** Stops the animations and shows a new card. */
  reset(): void {
    // Raised before the tweens are stopped, so a step that wakes up from a stopped tween already
    // counts as outdated.
    this.animationNumber++;
    const { card, flyingSymbol } = this;
    for (const node of [card, flyingSymbol]) if (node) engine.tweens.stopAllByTarget(node);
    if (card) {
      card.position = this.cardPosition;
      card.active = false;
    }
    if (flyingSymbol) flyingSymbol.active = false;
    this.page.setNodeActive('bingo', false);
    this.reveal(BingoResType.None);
    this.foil?.setAnimation('idle4');
  }

  private get foil(): Skeleton | undefined {
    return this.page.getComponentWithName('guaguale', Skeleton);
  }

  /** The scratched card, which is moved away from the new card below it. */
  private get card(): Node | undefined {
    return this.page.getNodeWithName('card_one');
  }

  private get flyingSymbol(): Node | undefined {
    return this.page.getNodeWithName('fly_animation');
  }

  /**
   * The resting place, taken from a node that this class doesn't move. The origin is used if that
   * node is missing.
   */
  private get cardPosition() {
    return this.page.getNodeWithName('card')?.position ?? { x: 0, y: 0 };
  }

  private async scratch(symbol: BingoResType, isFirst: boolean, speed: number): Promise<void> {
    const { foil } = this;
    this.reveal(symbol);
    if (foil) foil.timeScale = speed;
    playSound(speed === 1 ? AudioPath.GUA_1 : AudioPath.GUA_N);
    // The first card plays idle5, later ones idle1, idle2 or idle3 at random. A random value of
    // 0.5 gives floor(1.5) = 1, so idle2.
    await foil?.play(isFirst ? 'idle5' : `idle${1 + Math.floor(Math.random() * 3)}`);
  }

  /** Shows the next card with its foil, under the scratched one. */
  private showNextCard(): void {
    if (this.card) this.card.active = true;
    this.reveal(BingoResType.None);
    this.foil?.setAnimation('idle4');
  }

  /** Shows the symbol enlarged, then moves it to its row. */
  private async moveToRow(symbol: BingoResType, row: SymbolRow | undefined, speed: number): Promise<void> {
    const { flyingSymbol, card } = this;
    const icon = flyingSymbol?.child('icon');
    const sprite = icon?.getComponent(Sprite);
    // Without these nodes the flight is left out, but the step goes on and the row still gets its
    // symbol.
    if (!flyingSymbol?.parent || !icon || !sprite || !card) return;
    sprite.spriteFrame = this.pictureOf(`icon_${symbol}_1`);
    playSound(AudioPath.OPEN_FINISH);
    flyingSymbol.active = true;
    flyingSymbol.worldPosition = card.worldPosition;
    const light = flyingSymbol.child('light');
    if (light) light.active = true;
    const rays = light?.getComponent(Skeleton);
    if (rays) rays.timeScale = speed;
    void rays?.play('idle');
    icon.scale = 1.5;
    // Growing takes 0.9 / speed seconds and the flight with its pause 1.6 / speed, so this tween
    // is over before the one below shrinks the same icon.
    const grow = tween(icon)
      .to(0.6 / speed, { scale: 3.7 }, { easing: 'quadOut' })
      .to(0.3 / speed, { scale: 3 }, { easing: 'quadIn' });
    grow.start();
    // If the flight was stopped, the second one must not start, because reset has already hidden
    // the node.
    if (
      !(await playToEnd(
        tween(flyingSymbol)
          .to(0.6 / speed, { x: 0, y: 0 }, { easing: 'quadOut' })
          .delay(1 / speed),
      ))
    )
      return;
    if (light) light.active = false;
    // The tween moves local coordinates, so the slot's world position is converted first. The row
    // hasn't counted this symbol yet, so this is the slot it will fill.
    const { x, y } = flyingSymbol.parent.toLocal(row?.nextPosition ?? { x: 0, y: 0 });
    tween(icon)
      .to(0.5 / speed, { scale: 1 }, { easing: 'circIn' })
      .start();
    await playToEnd(tween(flyingSymbol).to(0.5 / speed, { x, y }, { easing: 'circIn' }));
    flyingSymbol.active = false;
  }

  /** Shows that a row is full. The shopkeeper celebrates, too. */
  private async celebrate(row: SymbolRow, hasNext: boolean): Promise<void> {
    const keeper = this.page.getComponentWithName('keeper', Skeleton);
    keeper?.setAnimation('NormalIdle3');
    keeper?.addAnimation('NormalIdle3');
    keeper?.addAnimation('NormalIdle1', true);
    // Hides the node before showing it, so that its animation starts again.
    for (const isThere of [false, true]) this.page.setNodeActive('bingo', isThere);
    // Returns without a delay if another card follows. The bingo node then stays visible during
    // the next cards, until a last celebration or reset hides it.
    await row.celebrate(hasNext);
    if (!hasNext) this.page.setNodeActive('bingo', false);
  }

  private async turnCard(speed: number): Promise<void> {
    const { card, cardPosition } = this;
    if (!card) return;
    playSound(AudioPath.FANYE);
    // The second part leaves y alone, so the card stays at its raised offset. Both parts take 0.7
    // seconds at speed 1.
    const away = tween(card)
      .to(0.3 / speed, { x: cardPosition.x - 100, y: cardPosition.y + 100 }, { easing: 'circOut' })
      .to(0.4 / speed, { x: cardPosition.x - 700 }, { easing: 'circIn' });
    await playToEnd(away);
    card.active = false;
    // showNextCard only activates the card, so its position must be restored here.
    card.position = cardPosition;
  }

  /**
   * The children are in the order of the symbol values, starting at 1: value 2 shows the second
   * child and hides the others.
   */
  private reveal(symbol: BingoResType): void {
    this.page.getNodeWithName('result_icon')?.children.forEach((shown, i) => {
      shown.active = i + 1 === symbol;
    });
  }
}

/**
 * Gives false if the tween ended in another way, such as by being stopped.
 */
const playToEnd = async (move: Tween<Node>): Promise<boolean> => (await move.finished()) === 'finished';

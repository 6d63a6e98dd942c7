import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { packNumber } from '#config/packNumber';
import type { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { range } from '#framework/utils/lists';
import type { BaseView } from '#framework/views/BaseView';
import { ScratchCell } from './ScratchCell';
import { isBig, type ScratchData } from './ScratchData';
import { CELL_COUNT, ScratchType, SIDE } from './ScratchDefine';

const COINS = 'remote/-activity/-scratch/coin/SilverCoin';

/** Animations of the coin: the normal one, one with sparks, and a fast one. */
type CoinAnimation = 'putong' | 'bonus' | 'jiasu';

/** Playback speeds of the coin's animation in `openAll`: for the cells before the big prize, and for those after it. */
const SPEED = { beforePrize: 2.5, afterPrize: 4 } as const;
/** Seconds in which the animation slows down to normal speed when it reaches the big prize. */
const SLOW_DOWN_SECONDS = 0.5;

/** The card on the page, with 16 cells and the coin that opens them. */
export class CardBoard {
  readonly cells: readonly ScratchCell[];
  private readonly coin: FigureLoader | undefined;
  /** undefined until the animation is loaded. Until then, cells open without an animation. */
  private skeleton: Skeleton | undefined;
  private type = ScratchType.NORMAL;

  constructor(
    private readonly page: BaseView,
    onTap: (cell: ScratchCell) => void,
  ) {
    const template = page.getPrefabWithName('scratch_item');
    const field = page.getNodeWithName('cells');
    const coin = page.getNodeWithName('coin_spine');
    this.coin = coin && new FigureLoader(coin);
    this.cells = range(template && field ? CELL_COUNT : 0).flatMap((place) => {
      if (!template || !field) return [];
      const node = instantiate(template);
      field.addChild(node);
      const [x, y] = [place % SIDE, Math.floor(place / SIDE)];
      const [wide, high] = [field.width / SIDE, field.height / SIDE];
      node.position = { x: (x - (SIDE - 1) / 2) * wide, y: ((SIDE - 1) / 2 - y) * high };
      const cell = new ScratchCell(page, x, y);
      cell.bindNode(node);
      page.addClickEventListener(node, () => onTap(cell));
      return cell;
    });
  }

  get coveredCells(): readonly ScratchCell[] {
    return this.cells.filter(({ rewardId: found }) => !found);
  }

  show(data: ScratchData): void {
    this.type = data.type;
    for (const cell of this.cells) cell.setReward(data.getGridConfigId(cell.x, cell.y), data.type);
    void this.loadCoin();
  }

  /** Opens one cell with an animation. The animation has sparks for the big prize, and sometimes for other rewards. */
  async open(cell: ScratchCell, found: string): Promise<void> {
    const isLucky = isBig(found) || Math.random() * 100 < packNumber('scratchLuck');
    await this.playCoin(cell, found, isLucky ? 'bonus' : 'putong');
  }

  /** Opens cells one after the other. Stops when `isOver` returns true. */
  async openAll(cells: readonly (readonly [cell: ScratchCell, found: string])[], isOver: () => boolean): Promise<void> {
    let speed: number = SPEED.beforePrize;
    for (const [cell, found] of cells) {
      if (isOver()) return;
      if (!isBig(found)) await this.playCoin(cell, found, 'jiasu', speed);
      else {
        const { skeleton } = this;
        if (skeleton) tween(skeleton).to(SLOW_DOWN_SECONDS, { timeScale: 1 }).start();
        await this.playCoin(cell, found, 'bonus', speed);
        speed = SPEED.afterPrize;
      }
    }
  }

  /** Stops the coin. Functions that wait for its animation continue. */
  stopAnimations(): void {
    this.skeleton?.clearTrack();
    this.page.setNodeActive('coin_spine', false);
    for (const cell of this.cells) cell.showLight(false);
  }

  clear(): void {
    this.coin?.clear();
    this.skeleton = undefined;
  }

  private async playCoin(cell: ScratchCell, found: string, animation: CoinAnimation, speed = 1): Promise<void> {
    cell.setReward(found);
    const { skeleton } = this;
    if (!skeleton?.isValid) return;
    cell.showLight(true);
    skeleton.node.active = true;
    skeleton.node.worldPosition = cell.boundNode.worldPosition;
    skeleton.timeScale = speed;
    await skeleton.play(animation);
    if (skeleton.isValid) skeleton.node.active = false;
    cell.showLight(false);
  }

  /** Loads the coin animation that matches the type of the card. */
  private async loadCoin(): Promise<void> {
    const path = this.type === ScratchType.CARD ? `${COINS}-card` : COINS;
    this.skeleton = undefined;
    const skeleton = await this.coin?.load(path);
    if (skeleton) this.skeleton = skeleton;
  }
}

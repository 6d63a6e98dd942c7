import { FigureLoader } from '#activity/entrances/list/FigureLoader';
import { packNumber } from '#config/packNumber';
import type { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { range } from '#framework/lists';
import type { BaseView } from '#framework/views/BaseView';
import { ScratchCell } from './ScratchCell';
import { isBig, type ScratchData } from './ScratchData';
import { CELLS, ScratchType, SIDE } from './ScratchDefine';

const COINS = 'remote/-activity/-scratch/coin/SilverCoin';

/** The coin's animations: the usual one, one with sparks, one quick stroke. */
type CoinAnimation = 'putong' | 'bonus' | 'jiasu';

/** When all cells are opened at once: towards the big prize, and after it. */
const SPEED = { beforePrize: 2.5, afterPrize: 4 } as const;
/** Seconds in which the coin slows down when it comes to the prize. */
const SLOW_DOWN_SECONDS = 0.5;

/** The card on the page: sixteen cells, and the coin that rubs them open. */
export class CardBoard {
  readonly cells: readonly ScratchCell[];
  private readonly coin: FigureLoader | undefined;
  /** None while its file has not come: then cells lie open at once. */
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
    this.cells = range(template && field ? CELLS : 0).flatMap((place) => {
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

  /** Opens one cell for everybody to see. */
  async open(cell: ScratchCell, found: string): Promise<void> {
    const isLucky = isBig(found) || Math.random() * 100 < packNumber('scratchLuck');
    await this.playCoin(cell, found, isLucky ? 'bonus' : 'putong');
  }

  /** One after another; faster when the big prize has shown itself. Stops when `isOver` says so. */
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

  /** The coin lets go of its cell, and whoever waits for it goes on. */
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

  /** Better cards have a foil of their own. */
  private async loadCoin(): Promise<void> {
    const path = this.type === ScratchType.CARD ? `${COINS}-card` : COINS;
    this.skeleton = undefined;
    const skeleton = await this.coin?.load(path);
    if (skeleton) this.skeleton = skeleton;
  }
}

import { BoardController } from '#board/registry/BoardController';
import type { Prefab } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { type Point, Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { statusBar } from '#shell/status/StatusBarViewController';
import type { Bar } from '#tasks/bar/Bar';
import type { TrailingCell } from '#tasks/bar/SideCell';
import type { BankController, BankProgressInfo } from './BankController';
import { BankTriggerType } from './BankViewController';
import { GainRule } from './GainRule';
import { pigHit, pigIdle } from './savings';

const TEMPLATE = 'remote/-bank/banktask/bank_task_view';
const GEMS = 10;
const COUNT = 0.8;
const SOFT = { easing: 'sineOut' } as const;

/** An order has fed the pig. */
interface Gain {
  /** Where the order was, in the world. */
  readonly from: Point;
  /** The bank was full before: nothing falls in. */
  readonly isLost: boolean;
  /** Why the window opens afterwards; nothing when it does not. */
  readonly opens: BankTriggerType | undefined;
}

/** The piggy bank behind the orders: it comes to the front when an order feeds it, and shows how full it is. */
@registerClass('BankTaskView')
export class BankTaskView extends ChildView<typeof TEMPLATE> implements TrailingCell {
  boardType?: BoardType;
  onAnimationOver?: (cell: TrailingCell) => void;
  /** Asked for while it is in front. */
  needMoveToPosX = -1;
  private readonly rule = new GainRule();
  private isInFront = false;
  /** Came while another one was shown. */
  private next: Gain | undefined;
  /** Where it belongs on the strip, as long as it stands elsewhere. */
  private home: Point | undefined;
  /** In the world; the bar may scroll beneath it. */
  private stand: Point | undefined;
  private shownValue = 0;

  constructor(private readonly orders: Bar) {
    super(orders);
  }

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () =>
      Entry.getController('BankViewController')?.displayView({ triggerType: BankTriggerType.TASK }),
    );
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, (info?: BankProgressInfo) => this.follow(info));
    this.refresh();
  }

  override onDestroy(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(TEMPLATE, 'prefab');
  }

  get isAnimating(): boolean {
    return this.isInFront;
  }

  getViewRect(): Rect {
    const { x, y } = this.boundNode.worldPosition;
    return new Rect(x - this.width / 2, y - this.height / 2, this.width, this.height);
  }

  moveTo(x: number, done?: () => void): void {
    if (this.isInFront) {
      this.needMoveToPosX = x;
      return;
    }
    this.needMoveToPosX = -1;
    const move = tween(this.boundNode).to(0.5, { x }, SOFT);
    if (done) move.call(done);
    move.start();
  }

  resetOrgPos(x: number): void {
    this.home = { x, y: this.boundNode.y };
  }

  onScroll(): void {
    const { parent } = this.boundNode;
    if (this.stand && parent) this.boundNode.x = parent.toLocal(this.stand).x;
  }

  private get rules(): BankController | undefined {
    return Entry.getController('BankController');
  }

  private follow(info?: BankProgressInfo): void {
    if (!info?.showWindow) {
      if (!this.isInFront) this.refresh();
      return;
    }
    const progress = this.rules?.getProgress() ?? 0;
    const trigger = this.rule.triggerOf(info, progress);
    if (trigger === undefined) return;
    const isFull = progress >= 1;
    const opens = info.showBankView || isFull ? trigger : undefined;
    const gain = { from: info.startPosition, isLost: isFull && !info.isFirstLimit, opens };
    if (this.boardType === BoardController.curBoardType) void this.showGain(gain);
    else this.refresh();
  }

  private refresh(): void {
    const { bankValue = 0, limitScore = 0 } = this.rules ?? {};
    const progress = this.rules?.getProgress() ?? 0;
    this.shownValue = bankValue;
    this.setText('value_label', `${bankValue}/${limitScore}`);
    const share = this.getComponentWithName('progress', ProgressBar);
    if (share) share.progress = progress;
    this.getComponentWithName('pig', Skeleton)?.setAnimation(pigIdle(progress), true);
  }

  /** One at a time: the pig stays in front until all orders have fed it. */
  private async showGain(gain: Gain): Promise<void> {
    this.next = gain;
    if (this.isInFront) return;
    this.isInFront = true;
    let opens: BankTriggerType | undefined;
    try {
      const hasMoved = this.comeForward();
      while (this.next && this.isValid()) {
        const shown: Gain = this.next;
        this.next = undefined;
        opens = shown.opens;
        await this.feed(shown);
      }
      if (hasMoved) await this.goBack();
    } finally {
      this.isInFront = false;
      if (this.isValid()) this.settle();
    }
    if (opens !== undefined) Entry.getController('BankViewController')?.tryAutoShowView(opens);
  }

  /** To the right end of the screen, unless it is in sight anyway; true when it has left its place. */
  private comeForward(): boolean {
    playSound(AudioPath.PACK_STAGE_CLAIM);
    playSound(AudioPath.PACK_STAGE_MOVE);
    const node = this.boundNode;
    const { y } = node.worldPosition;
    const others = this.orders.trailing.filter((cell) => cell !== this && cell.isAnimating);
    const right = engine.screen.visibleSize.width - others.reduce((sum, { width }) => sum + width, 0);
    const stand = { x: right - this.width / 2, y };
    if (node.worldPosition.x < stand.x + this.width) return false;
    this.home ??= node.position;
    this.stand = stand;
    engine.tweens.stopAllByTarget(node);
    this.onScroll();
    node.moveToEnd();
    node.scale = 0.4;
    tween(node).to(0.3, { scale: 1 }, SOFT).start();
    return true;
  }

  private async feed({ from, isLost }: Gain): Promise<void> {
    if (!isLost) {
      this.flyGems(from);
      void this.getComponentWithName('pig', Skeleton)?.play(pigHit(this.rules?.getProgress() ?? 0));
      await delayPromise(1);
      if (this.isValid()) await this.countUp();
    }
    await delayPromise(0.5);
  }

  private flyGems({ x, y }: Point): void {
    const flight = { resourceType: ResourceType.Diamond, addValue: GEMS, isRealNumber: true };
    const way = { animationPoint: { x: x + 100, y }, targetWorldPoint: this.boundNode.worldPosition };
    statusBar()?.showResAnimationGetEveryCall({ ...flight, ...way }, undefined, undefined, false);
  }

  private async countUp(): Promise<void> {
    const { bankValue = 0, limitScore = 0 } = this.rules ?? {};
    const label = this.getNodeWithName('value_label');
    const counter = label && (label.getComponent(LabelChangeAnimation) ?? label.addComponent(LabelChangeAnimation));
    const formatter = (value: number) => `${value}/${limitScore}`;
    void counter?.playAnimationWithInfo({ from: this.shownValue, to: bankValue, duration: COUNT, formatter });
    this.shownValue = bankValue;
    const share = this.getComponentWithName('progress', ProgressBar);
    if (share)
      await tween(share)
        .to(COUNT, { progress: this.rules?.getProgress() ?? 0 })
        .finished();
  }

  private async goBack(): Promise<void> {
    this.stand = undefined;
    if (this.home && this.isValid()) await tween(this.boundNode).to(0.3, { x: this.home.x }, SOFT).finished();
  }

  private settle(): void {
    const x = this.needMoveToPosX;
    this.stand = undefined;
    this.home = undefined;
    this.refresh();
    if (x >= 0) this.moveTo(x, () => this.onAnimationOver?.(this));
    else this.onAnimationOver?.(this);
  }
}

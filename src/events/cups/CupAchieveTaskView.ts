import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import type { CupAchieveData } from './CupAchieveData';
import type { AchieveProgress } from './CupAchieveTaskController';
import { CupAchieveTaskItem } from './CupAchieveTaskItem';

const STAYS = 2.5;
const MOVES = 0.5;

@registerClass('CupAchieveTaskView')
export class CupAchieveTaskView extends BaseView<'remote/-cup/task/prefab/cup_achieve_task_view'> {
  /** By achievement; kept for the next time. */
  private readonly cards = new Map<string, CupAchieveTaskItem>();
  /** From the left. */
  private strip: CupAchieveTaskItem[] = [];

  viewPrefabDirectory(): string {
    return 'remote/-cup/task/prefab';
  }

  override onInit(): void {
    this.addEventListener(EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE, (progress) => this.show(progress));
  }

  override onOpen(progress: AchieveProgress): void {
    this.show(progress);
  }

  private show({ datas }: AchieveProgress): void {
    if (!this.isActive()) return;
    for (const data of datas) {
      const card = this.cards.get(data.id) ?? this.make(data);
      card?.updateView(data);
      if (card && !this.strip.includes(card)) this.add(card);
    }
  }

  private make({ id }: CupAchieveData): CupAchieveTaskItem | undefined {
    const template = this.getAssetWithName('achieve_task_item', Prefab);
    const parent = this.getNodeWithName('anim_node');
    if (!template || !parent) return undefined;
    const card = new CupAchieveTaskItem(this);
    const node = instantiate(template);
    parent.addChild(node);
    card.bindNode(node);
    this.cards.set(id, card);
    return card;
  }

  private add(card: CupAchieveTaskItem): void {
    this.strip.push(card);
    const { boundNode: node } = card;
    engine.tweens.stopAllByTarget(node);
    card.show();
    node.x = this.placeOf(this.strip.length - 1);
    tween(node)
      .set({ scale: 0.3 })
      .to(MOVES, { scale: 1 }, { easing: 'sineOut' })
      .delay(STAYS)
      .call(() => void this.leave(card))
      .start();
  }

  /** The others move up. */
  private async leave(card: CupAchieveTaskItem): Promise<void> {
    const moving = this.strip.map((each, i) =>
      tween(each.boundNode)
        .to(MOVES, { x: this.placeOf(i - 1) }, { easing: 'sineOut' })
        .finished(),
    );
    this.strip = this.strip.filter((each) => each !== card);
    await Promise.all(moving);
    if (!this.isValid()) return;
    if (!this.strip.includes(card)) card.hide();
    if (this.isActive()) runAfterMove(() => this.tellReached(card.data));
    if (!this.strip.length) this.viewController?.hideView();
  }

  /** What can be claimed is shown, unless something else is open. */
  private tellReached(data: CupAchieveData | undefined): void {
    if (data?.canReward() && canOpenWindowNow()) Entry.getController('CupIntroViewController')?.showView();
  }

  private placeOf(index: number): number {
    const width = [...this.cards.values()][0]?.width ?? 0;
    return -engine.screen.visibleSize.width / 2 + (index + 0.5) * width + 8;
  }
}

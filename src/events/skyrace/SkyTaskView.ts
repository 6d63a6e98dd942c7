import { playerLevel } from '#activity/playerLevel';
import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { type SkyTaskRow, wishOf } from '#config/skyTaskAt';
import { Sprite } from '#engine/components/Sprite';
import type { Point, Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { EnRewardType as Kind } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { closeWithEvent } from './closeWithEvent';
import { drawProgress, drawTask } from './drawTask';
import { noteGiftSeen } from './noteGiftSeen';
import type {} from './SkyLimitGiftViewController';
import type {} from './SkyTaskController';
import type {} from './SkyWishViewController';

const limitGift = () => Entry.getController('SkyLimitGiftViewController');
const ROWS = [0, 1, 2, 3] as const;
const WISHES = [0, 1, 2] as const;
/** Where a reward stands in its row, with the button and without. */
const [BESIDE_BUTTON, IN_ITS_PLACE] = [92, 200];

/** The notebook: what finished races still pay, and how far the next wish is. */
@registerClass('SkyTaskView')
export class SkyTaskView extends BaseView<'remote/-activity/-sky/task/prefab/sky_task_view'> {
  private tasks: readonly SkyTaskRow[] = [];

  viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/task/prefab';
  }

  override onInit(): void {
    closeWithEvent(this);
    for (const i of ROWS) this.addClickEventListenerByName(`take_${i}`, () => void this.take(this.tasks[i]));
    this.addClickEventListenerByName('wish', () => void this.makeWish());
    this.addClickEventListenerByName('gift_btn', () => {
      noteGiftSeen.mark();
      refreshRedDots(RedDotType.SkyTaskMeteor);
      this.viewController?.hideView(() => limitGift()?.tryShowGiftView('note'));
    });
    for (const event of [EventName.SKY_TASK_COMMIT, EventName.SKY_TASK_CAN_REWARD])
      this.addEventListener(event, () => this.draw());
  }

  /** `byItself`: nobody has asked for it. */
  override onOpen(byItself = false): void {
    trackEvent('skynote_open', {
      new_open_type: byItself ? 'auto' : 'active',
      debris_num: Entry.getController('SkyController')?.meteorPieceCount ?? 0,
    });
    this.setNodeActive('gift_btn', limitGift()?.canShowLimitGift() ?? false);
    this.draw();
    void this.notes?.refresh().then(() => this.isActive() && this.draw());
  }

  override onOpenAnimationComplete(): void {
    startGuide('SkyTaskGuideChecker');
  }

  /** What guides point at. */
  rectOf(name: 'task_0' | 'wish_progress_node' | 'wish_reward_node'): Rect | undefined {
    return this.isActive() ? this.getNodeWithName(name)?.worldBounds : undefined;
  }

  private get notes() {
    return Entry.getController('SkyTaskController');
  }

  private async take(task: SkyTaskRow | undefined): Promise<void> {
    if (!task) return;
    const place = ROWS[this.tasks.indexOf(task)] ?? 0;
    const from = this.getNodeWithName(`reward_${place}`)?.worldPosition;
    const isPaid = await this.notes?.commit(task);
    if (!isPaid) TipsManager.instance?.show('UI_internet_error');
    if (!this.isActive()) return;
    this.draw();
    if (!isPaid) return;
    playSound(AudioPath.GET_FRIENDGIFTS);
    this.flyPieces(from);
    this.offerPack();
  }

  private flyPieces(from: Point | undefined): void {
    const meteor = this.getNodeWithName('meteor');
    if (!from || !meteor) return;
    const flight = {
      resourceType: ResourceType.MeteorPiece,
      addValue: 10,
      animationPoint: from,
      targetWorldPoint: meteor.worldPosition,
    };
    const picture = meteor.getComponent(Sprite)?.spriteFrame;
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(flight, picture);
  }

  /** Once in each run, when somebody has just filled his notebook. */
  private offerPack(): void {
    const record = Entry.getController('SkyController')?.record;
    if (!record || record.giftAutoShow || !limitGift()?.canShowLimitGift()) return;
    record.giftAutoShow = true;
    limitGift()?.tryShowGiftView('auto');
  }

  private async makeWish(): Promise<void> {
    const task = this.notes?.wishTask;
    if (!task) return;
    if (await this.notes?.commit(task))
      this.viewController?.hideView(() => Entry.getController('SkyWishViewController')?.showView());
    else TipsManager.instance?.show('UI_internet_error');
  }

  private draw(): void {
    const { notes } = this;
    if (!notes) return;
    // What can be taken comes first.
    this.tasks = [...notes.raceTasks].sort((a, b) => Number(notes.canReward(b)) - Number(notes.canReward(a)));
    for (const i of ROWS) {
      const task = this.tasks[i];
      this.setNodeActive(`task_${i}`, task !== undefined);
      if (!task) continue;
      drawTask(this, i, task);
      drawProgress(this, `bar_${i}`, `progress_${i}`, task);
      const isDone = notes.canReward(task);
      this.setNodeActive(`take_${i}`, isDone);
      const pays = this.getNodeWithName(`pays_${i}`);
      if (pays) pays.x = isDone ? BESIDE_BUTTON : IN_ITS_PLACE;
    }
    const { wishTask } = notes;
    if (!wishTask) return;
    const canWish = drawProgress(this, 'wish_bar', 'wish_progress', wishTask);
    this.setNodeActive('wish', canWish || Entry.getController('SkyController')?.wish.isOpen === true);
    const things = FunctionsUtils.convertConfigPropsToPbDatas(wishOf(wishTask, playerLevel()));
    for (const i of WISHES) {
      const isCard = things[i]?.type === Kind.REWARD_TYPE_RANDOM_MATCH_CARD;
      RewardManager.showReward(this.getComponentWithName(`wish_icon_${i}`, Sprite), isCard ? undefined : things[i]);
      this.setNodeActive(`wish_card_${i}`, isCard);
      this.setText(`wish_count_${i}`, `x${things[i]?.amount ?? 0}`);
    }
  }
}

/*
 * Fills the level window from the save and the level table each time it opens. Reward nodes are
 * created at once, but join the layout only after their picture request has ended, so they are
 * tracked in a list that closing, reopening and destroying empty. Presses on the level badge are
 * timed separately, from touch start to touch end.
 */
import { loadItemPicture } from '#common/rewards/itemPicture';
import { LevelModel, MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/host/ports';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { levelRewards } from './gainLevel';

/** Milliseconds that a tester must press the level's badge to open the test panel. */
const LONG_PRESS_MS = 2000;

/** Window with the player's level, and with the experience and the rewards for the next level. */
@registerClass('LevelInfoView')
export class LevelInfoView extends BaseView<'gameassets/-views/uplevel/level_info_view'> {
  /**
   * Reward nodes that this view must destroy, including those still waiting for a picture and not
   * yet in the layout.
   */
  private props: Node[] = [];
  private pressedAt = 0;

  override onInit(): void {
    const badge = this.getNodeWithName('level');
    badge?.on(TouchEvent.Start, this.onPress, this);
    badge?.on(TouchEvent.End, this.onRelease, this);
  }

  override onOpen(): void {
    this.clear();
    const save = PlayerManager.instance?.userData;
    const level = save?.level ?? 1;
    const rows = LevelModel.modelsArray;
    // Rows are counted from 0, so level 1 reads row 0. With 50 rows, level 60 is clamped to row
    // 49, and a level below 1 to row 0.
    const row = rows[Math.min(Math.max(level - 1, 0), rows.length - 1)];
    const experience = save?.resData.getResourceByType(ResourceType.Exp) ?? 0;
    const neededExperience = row?.needxp ?? 0;
    this.setText('level_label', level);
    this.setText('exp_label', `${experience}/${neededExperience}`);
    // Capped at 1: 30 of 120 gives 0.25, and 150 of 120 gives 1. A need of 0 counts as full, which
    // avoids a division by zero.
    const progress = neededExperience > 0 ? Math.min(1, experience / neededExperience) : 1;
    const bar = this.getComponentWithName('level_pro', ProgressBar);
    if (bar) bar.progress = progress;
    const ring = this.getComponentWithName('ring', Sprite);
    if (ring) ring.fillRound = progress;
    // Empty after the last level of the table.
    const rewards = levelRewards(level);
    this.setNodeActive('next', rewards.length > 0);
    this.setNodeActive('all_given', rewards.length === 0);
    for (const id of rewards) this.addReward(id);
    // The text is different if no room is left to build.
    const hint = this.getComponentWithName('hint', i18nLabel);
    if (hint && Entry.getController('RoomViewController')?.roomAllBuilt()) hint.string = 'house_complete';
  }

  override onClose(): void {
    this.clear();
  }

  override onDestroy(): void {
    this.clear();
  }

  private addReward(id: string): void {
    const template = this.getPrefabWithName('rewardItem');
    if (!template) return;
    const node = instantiate(template);
    this.props.push(node);
    const name = MergeItemModel.getModelById(id)?.name;
    setLabelText(node.find('title'), name ? i18nManager.getLabel(name) : '');
    void this.fill(node, id);
  }

  private async fill(node: Node, id: string): Promise<void> {
    const icon = node.find('icon')?.getComponent(Sprite);
    if (icon) await showPictureWhenLoaded(icon, async () => loadItemPicture.ask(id));
    // The window may have been closed or reopened during the wait, which destroys the node. Nodes
    // join in the order their waits end, which can differ from the table.
    if (node.isValid) this.getNodeWithName('reward_layout')?.addChild(node);
  }

  private clear(): void {
    // `splice(0)` empties the list while handing over its nodes, so closing and then destroying
    // the view doesn't destroy a node twice.
    for (const node of this.props.splice(0)) node.destroy();
  }

  private onPress(): void {
    this.pressedAt = ports.clock.now();
  }

  private onRelease(): void {
    if (ports.clock.now() - this.pressedAt > LONG_PRESS_MS)
      Entry.getController('StatusBarViewController')?.setTest(true);
  }
}

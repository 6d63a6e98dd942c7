/*
 * Plays the entrance of the level-up window, then lets the player collect. Opening starts two
 * independent sequences: the panel pops in and ends with the cheer, while the level number drops
 * in and unlocks the button. Collecting only animates the rewards, because `gainLevel` adds them
 * to the save before it asks for the window. Hiding the window afterwards lets
 * `UpLevelViewController` go on to the next celebration.
 */
import { cheerOnce } from '#common/cheerOnce';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { wonItemTarget } from '#common/rewards/itemTargets';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { TabStage } from '#common/tabs/TabStage';
import { MergeItemModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import type { LevelUp } from './UpLevelViewController';

const ANIMATED_NODES = ['theGirl', 'digitFX', 'starlight'] as const;
/**
 * Opacity of the dimmed background on the scale from 0 to 255; fading in ends here and fading out
 * starts here.
 */
const DIM_OPACITY = 175;

/** Window that celebrates a new level and shows its rewards. */
@registerClass('UpLevelView')
export class UpLevelView extends BaseView {
  /**
   * True only between the end of the number's animation and the first accepted click, so rewards
   * are collected once per opening.
   */
  private clickable = false;
  private rewards: readonly string[] = [];
  /**
   * Same order as `rewards`; `animateRewards` pairs them by index. Empty if the template or the
   * row is missing.
   */
  private icons: Node[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/uplevel';
  }

  override onInit(): void {
    this.addClickEventListenerByName('get_btn', () => void this.collect());
  }

  override onOpen({ level, levelRewards }: LevelUp): void {
    this.clickable = false;
    this.rewards = levelRewards;
    setLabelText(this.getNodeWithName('level_text')?.find('level'), level);
    this.makeIcons();
    this.fade('mask', 0, DIM_OPACITY, 0.5);
    void this.appear();
    void this.animateNumber();
    playSound(AudioPath.SFX_LEVELUP);
  }

  override onClose(): void {
    this.clearIcons();
  }

  override onDestroy(): void {
    this.clearIcons();
  }

  private makeIcons(): void {
    // Removes icons of an earlier opening, so that they don't pile up in the row.
    this.clearIcons();
    const template = this.getPrefabWithName('rewardItem');
    const row = this.getNodeWithName('layout1');
    if (!template || !row) return;
    this.icons = this.rewards.map((id) => {
      const icon = instantiate(template);
      row.addChild(icon);
      const name = icon.find('title')?.getComponent(Label);
      const item = MergeItemModel.getModelById(id);
      if (name && item) name.text = i18nManager.getLabel(item.name);
      const picture = icon.find('icon')?.getComponent(Sprite);
      if (picture) void showPictureWhenLoaded(picture, async () => loadItemPicture.ask(id));
      return icon;
    });
    row.getComponent(Layout)?.updateLayout();
  }

  private clearIcons(): void {
    for (const icon of this.icons.splice(0)) icon.destroy();
  }

  private async appear(): Promise<void> {
    const panel = this.getNodeWithName('content_node');
    // Hidden first, so that nothing shows before its turn: the panel returns after 0.67 s, and
    // these nodes in `cheer`.
    for (const name of ANIMATED_NODES) this.fade(name, 0, 0, 0);
    this.fade('content_node', 0, 0, 0);
    this.play('ribbon', 'an');
    if (!panel) return;
    await tween(panel).delay(0.67).set({ scale: 0.8 }).finished();
    // The window can be destroyed during the wait; a tween on a dead node must not be started.
    if (!panel.isValid) return;
    this.fade('content_node', 0, 255, 0.17);
    await tween(panel)
      .to(0.17, { scaleX: 1.05, scaleY: 1.05 }, { easing: 'sineOut' })
      .to(0.17, { scaleX: 0.98, scaleY: 0.98 }, { easing: 'sineInOut' })
      .to(0.17, { scaleX: 1, scaleY: 1 }, { easing: 'sineInOut' })
      .finished();
    if (!this.isValid()) return;
    this.cheer();
  }

  private cheer(): void {
    const friend = this.getNodeWithName('theGirl');
    if (friend) {
      friend.scale = 0.65;
      tween(friend)
        .to(0.23, { scaleX: 1.39, scaleY: 1.39 }, { easing: 'sineOut' })
        .to(0.4, { scaleX: 1.3, scaleY: 1.3 }, { easing: 'sineInOut' })
        .start();
    }
    cheerOnce(this.getComponentWithName('theGirl', Skeleton));
    this.play('digitFX', 'an');
    this.play('starlight', 'animation', true);
    for (const name of ANIMATED_NODES) this.fade(name, 0, 255, 0.23);
  }

  private async animateNumber(): Promise<void> {
    const number = this.getNodeWithName('level_text');
    if (!number) return;
    number.scale = 0;
    await tween(number)
      .delay(0.4)
      .to(0.1, { scaleX: 1.7, scaleY: 1.7, x: 0, y: 55 })
      .to(0.5, { scaleX: 1, scaleY: 1, x: 0, y: 35 }, { easing: 'quintIn' })
      .finished();
    // The button unlocks after 0.4 + 0.1 + 0.5 = 1 s, without waiting for the panel.
    this.clickable = true;
  }

  private async collect(): Promise<void> {
    if (!this.clickable) return;
    // Locked before the first wait, so a second click during the closing animation does nothing.
    this.clickable = false;
    // A failed flight must not keep the window open, since hiding it is what continues the queue
    // of celebrations.
    try {
      this.animateRewards();
    } catch (error) {
      Logger.error('The rewards of a level could not be animated. They are already among the received items.', error);
    }
    for (const icon of this.icons) {
      const opacity = icon.getComponent(Opacity);
      if (opacity) tween(opacity).to(0.25, { opacity: 0 }).start();
    }
    // Puts the window behind its siblings while it fades.
    this.boundNode.siblingIndex = 0;
    this.fade('mask', DIM_OPACITY, 0, 0.4);
    const all = this.getNodeWithName('allShow');
    if (all) {
      // The fade waits 0.2 s and lasts 0.15 s, so it ends together with the scaling, which takes
      // 0.15 + 0.2 s.
      this.fade('allShow', 255, 0, 0.15, 0.2);
      await tween(all)
        .to(0.15, { scaleX: 1.1, scaleY: 1.1 }, { easing: 'sineOut' })
        .to(0.2, { scaleX: 0.75, scaleY: 0.75 }, { easing: 'sineIn' })
        .finished();
    }
    this.viewController?.hideView();
  }

  private animateRewards(): void {
    const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
    const target = wonItemTarget();
    // Without a target nothing flies, so listeners are told at once. Otherwise `arrived` tells
    // them.
    if (!target) {
      dispatchUnclaimedChange();
      return;
    }
    // A reward without an icon starts at the target itself, so the map has a position for each ID.
    const from = new Map(this.rewards.map((id, index) => [id, this.icons[index]?.worldPosition ?? target]));
    const to = new Map(this.rewards.map((id) => [id, target]));
    const arrived = () => {
      dispatchUnclaimedChange();
      tabs?.playTabBarItemHeartbeatAtIndex(TabStage.Board);
    };
    Entry.getController('StatusBarViewController')?.showAddPro2(from, to, arrived, 0.3);
  }

  private play(name: string, animation: string, loop = false): void {
    this.getComponentWithName(name, Skeleton)?.setAnimation(animation, loop);
  }

  /** Changes the opacity of a node. An earlier change of the same node is stopped. */
  private fade(name: string, from: number, to: number, seconds: number, delay = 0): void {
    const opacity = this.getComponentWithName(name, Opacity);
    if (!opacity) return;
    // Without this, an older tween would keep writing to the same component and fight the new one.
    engine.tweens.stopAllByTarget(opacity);
    opacity.opacity = from;
    // Equal values only set the opacity: `fade(name, 0, 0, 0)` hides a node at once. Otherwise
    // `from` applies immediately, even before the delay.
    if (from !== to) tween(opacity).delay(delay).to(seconds, { opacity: to }, { easing: 'sineOut' }).start();
  }
}

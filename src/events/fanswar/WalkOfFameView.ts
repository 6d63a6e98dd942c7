/*
 * Shows the titles as badges along a road seen in perspective, and lets the player walk it by
 * dragging. `walkedDistance` is the shared state: `placeBadges()` derives the position and size of
 * badges and lines from it, while `showBadge()` fills a badge from the record. After the opening
 * animation a due title is granted, and a delayed `refresh()` then shows the badges in their new
 * state.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import { limitToRoad, ROAD_LENGTH, screenPositionOf, TITLE_DISTANCE } from './perspective';
import { playCharacter, showCharacter } from './showCharacter';
import { Fans_War_Max_Level, titleOfLevel } from './titles';

/**
 * The page with the road of titles. If the player has reached a new title, the page grants its reward after opening.
 */
@registerClass('WalkOfFameView')
export class WalkOfFameView extends BaseView<'remote/-activity/-fanswar/title/prefab/walk_of_fame_view'> {
  private walkedDistance = 0;
  /**
   * Set once a reward has been granted on this page. The last badge then no longer shows the
   * reward after it.
   */
  private hasGrantedReward = false;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    // A due title counts as reached although its reward is granted only later: with level 2
    // granted and another due, the walk starts at three title distances. `limitToRoad()` is needed
    // because levels can grow beyond the last title.
    const reached = (this.rules?.record?.rewardLevel ?? 0) + (this.rules?.dueTitle ? 1 : 0);
    this.walkedDistance = limitToRoad(TITLE_DISTANCE * reached);
    const walker = this.getNodeWithName('walker');
    // The titles are alternately on the left and on the right side of the road. The character starts on the side
    // opposite the nearest title.
    if (walker && Math.round(this.walkedDistance / TITLE_DISTANCE) % 2 === 0) walker.x = -walker.x;
    showCharacter(walker, this.rules?.record?.characterIndex ?? 0);
    for (const name of ['back_btn', 'close_btn2'] as const) {
      this.addClickEventListenerByName(name, () => this.viewController?.hideView());
    }
    this.getNodeWithName('target')?.on(TouchEvent.Move, (touch: Touch) => this.moveBy(-touch.delta.y), this);
    const isInTutorial = Entry.getManager('GuideManager')?.isExecuting() ?? false;
    this.setNodeActive('hand', this.walkedDistance < ROAD_LENGTH && !isInTutorial);
    this.refresh();
  }

  override onOpenAnimationComplete(): void {
    if (this.rules?.dueTitle) playCharacter(this.getNodeWithName('walker'), 'win');
    // The level must be read before the reward is granted, because the title is no longer due
    // afterwards. Levels above the maximum have no badge of their own and use the last one.
    const level = Math.min(this.rules?.dueTitle?.level ?? 0, Fans_War_Max_Level);
    const badge = this.badge(level);
    // Granting comes before the check of the badge: a missing badge costs the player the
    // animation, but not the reward.
    const rewards = this.rules?.grantTitleReward() ?? [];
    if (!badge || !rewards.length) return;
    this.hasGrantedReward = true;
    for (const reward of rewards) FunctionsUtils.playGetRewardAnimation(reward, badge.worldPosition);
    // Perspective has already scaled the badge, so the pop goes to 1.2 times that size and back to
    // it, not to 1. The refresh follows after 0.2 + 0.3 + 1 = 1.5 seconds, so the badge keeps its
    // old look during the pop.
    const { scale } = badge;
    tween(badge)
      .to(0.2, { scale: scale * 1.2 }, { easing: 'quadOut' })
      .to(0.3, { scale }, { easing: 'backOut' })
      .delay(1)
      .call(() => this.refresh())
      .start();
  }

  panelRect(): Rect | undefined {
    return this.getNodeWithName('kuang')?.visibleWorldBounds;
  }

  private get rules() {
    return Entry.getController('FansWarController');
  }

  private badge(level: number): Node | undefined {
    return this.getNodeWithName('title_node')?.child(`badge_${level}`);
  }

  private moveBy(by: number): void {
    this.setNodeActive('hand', false);
    this.walkedDistance = limitToRoad(this.walkedDistance + by);
    this.placeBadges();
  }

  private refresh(): void {
    for (let level = 0; level <= Fans_War_Max_Level; level++) this.showBadge(level);
    this.placeBadges();
  }

  private placeBadges(): void {
    // A node without a position on the screen is hidden. Lines stay in the middle of the road and
    // take only height and scale from the perspective.
    const put = (node: Node | undefined, place: number, isLine = false) => {
      const spot = screenPositionOf(place, this.walkedDistance);
      if (!node) return;
      node.active = spot !== undefined;
      if (spot) Object.assign(node, { x: isLine ? 0 : spot.x, y: spot.height, scale: spot.scale });
    };
    // The badge of level 0 stands at place 1, that of level 1 at place 2. Lines stand at 0.5, 1.5
    // and so on, so they fall between the badges.
    for (let level = 0; level <= Fans_War_Max_Level; level++) put(this.badge(level), level + 1);
    this.getNodeWithName('lines')?.children.forEach((line, i) => {
      put(line, i + 0.5, true);
    });
  }

  private showBadge(level: number): void {
    const badge = this.badge(level);
    const { rewardLevel = 0 } = this.rules?.record ?? {};
    if (!badge) return;
    const isGranted = level <= rewardLevel;
    // Players can earn further rewards after the last title. The badge of the last title then stands for the next
    // reward.
    const isEndless = level === Fans_War_Max_Level && isGranted;
    // If the last level were 5 and the player had been granted 7, the last badge would show the
    // title and reward of level 8.
    const title = isEndless ? titleOfLevel(rewardLevel + 1) : titleOfLevel(level);
    // A title that needs no fans shows the star instead of a reward, as does a granted one. The
    // exception is the last badge in its endless state, until a reward is granted on this page.
    const hasVisibleReward = (!isGranted && title.fansCount > 0) || (isEndless && !this.hasGrantedReward);
    const picture = badge.child('icon')?.getComponent(Sprite);
    const write = (name: string, words: string) => {
      const label = badge.child(name)?.getComponent(Label);
      if (label) label.text = words;
    };
    const show = (name: string, shows: boolean) => {
      const node = badge.child(name);
      if (node) node.active = shows;
    };
    write('title_name', i18nManager.getLabel(title.desc));
    write('title_fans', i18nManager.getLabel('fans_of_title', [title.fansCount]));
    showAlternately(picture, FunctionsUtils.convertConfigPropsToPbDatas(title.rewardId), (reward) => {
      write('number', `x${reward?.amount ?? 0}`);
      RewardManager.showReward(picture, reward);
    });
    show('ready', isGranted);
    show('ahead', !isGranted);
    // Marks the next title to earn: with level 2 granted, that is badge 3. Beyond the last title
    // the mark stays on the last badge, as long as it shows a reward.
    show('guang', level === Math.min(rewardLevel + 1, Fans_War_Max_Level) && hasVisibleReward);
    show('icon', hasVisibleReward);
    show('number', hasVisibleReward);
    show('star', !hasVisibleReward);
  }
}

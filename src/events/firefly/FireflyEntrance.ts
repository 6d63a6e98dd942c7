import { EventCell } from '#activity/kit/widgets/EventCell';
import { showNotice } from '#activity/news/showNotice';
import { BoardController } from '#board/registry/BoardController';
import { guideManager } from '#common/guides';
import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import type { Rect } from '#engine/math';
import { clamp } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { LoadingManager } from '#framework/views/LoadingManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { FireflyController } from './FireflyController';
import { FireflyMatchStatus as Status } from './FireflyDefine';
import { type FireflyMatchController, JoinSource, totalOf } from './FireflyMatchController';
import { FireflyViewOpenType } from './FireflyMatchViewController';

const WON_PICTURE = 'remote/-firefly/news/textures/lantern';
/** Minimum share of the bar for each team, so that both teams stay visible. */
const MIN_SHARE = 0.15;

/** Share of the bar for the player's team. At least `MIN_SHARE`, at most `1 - MIN_SHARE`. */
export function shareOf(ownTotal: number, rivalTotal: number): number {
  const all = ownTotal + rivalTotal;
  return all ? clamp(ownTotal / all, MIN_SHARE, 1 - MIN_SHARE) : 0.5;
}

/** The cell of the match in the order bar. When a match was found, it shows the totals of both teams. */
@registerClass('FireflyEntrance')
export class FireflyEntrance extends EventCell {
  protected readonly template = 'remote/-firefly/entrance/firefly_entrance';
  private dots = 0;
  /** True if the match has begun during a tutorial. Its page can open when the tutorial ends. */
  private shouldOpenAfterTutorial = false;

  protected get rules(): FireflyController | undefined {
    return Entry.getController('FireflyController');
  }

  override onInit(): void {
    super.onInit();
    this.loopCall(0, 1, () => this.countDots());
    this.addClickEventListenerByName('search_btn', () => void this.search());
    this.addEventListener(EventName.FIREFLY_UPDATA, () => this.refresh());
    this.addEventListener(EventName.FIREFLY_MATCH_SCORE_ADD, () => this.animateFirefly());
    this.addEventListener(EventName.UP_FIREFLY_MATCH_STATUS, () => this.onStatusChange());
    this.addEventListener(EventName.GUIDE_END, ({ force }) => this.openAfterTutorial(force));
  }

  override getGuideRect(): Rect {
    return this.getNodeWithName('search_btn')?.worldBounds ?? super.getGuideRect();
  }

  protected openPage(): void {
    const status = this.match?.status;
    if (status === Status.SEARCHING) TipsManager.instance?.show('tips_firefly02');
    else if (status !== Status.WAITING) this.open();
  }

  protected refresh(): void {
    const { match } = this;
    if (!match) return;
    const { status } = match;
    const isSearching = status === Status.SEARCHING;
    const isWaiting = status === Status.WAITING;
    this.setNodeActive('search_container', isSearching);
    this.setNodeActive('wait_container', isWaiting);
    this.setNodeActive('match_container', !isSearching && !isWaiting);
    this.setNodeActive('prize', match.getIsGameOver);
    void this.getComponentWithName('spine', Skeleton)?.play(status === Status.MATCHING ? 'YellowWin' : 'Idle', true);
    if (!isSearching && !isWaiting) this.showTeams(totalOf(match.team), totalOf(match.rivals));
  }

  private get match(): FireflyMatchController | undefined {
    return Entry.getController('FireflyMatchController');
  }

  private showTeams(ownTotal: number, rivalTotal: number): void {
    const share = shareOf(ownTotal, rivalTotal);
    const bar = this.getComponentWithName('teams', ProgressBar);
    const light = this.getNodeWithName('light');
    if (bar) bar.progress = share;
    if (light) light.x = (this.getNodeWithName('teams')?.width ?? 0) * (share - 0.5);
    this.setText('self_team_value', ownTotal);
    this.setText('enemy_team_value', rivalTotal);
  }

  private open(): void {
    Entry.getController('FireflyMatchViewController')?.showView(FireflyViewOpenType.ClickButton);
  }

  private async search(): Promise<void> {
    const spinner = LoadingManager.instance?.showLoading();
    await this.match?.matchBegin(JoinSource.Cell);
    LoadingManager.instance?.hideLoading(spinner);
  }

  private onStatusChange(): void {
    if (guideManager()?.isExecuting()) this.shouldOpenAfterTutorial = this.match?.status === Status.MATCHING;
    else this.refresh();
  }

  /**
   * Called when a tutorial has ended. Opens the page if the match has begun during the tutorial. Does not open it after
   * a hint (`wasForced` is false), because the player may be tapping the board then.
   */
  private openAfterTutorial(wasForced = false): void {
    this.refresh();
    const { shouldOpenAfterTutorial } = this;
    this.shouldOpenAfterTutorial = false;
    if (shouldOpenAfterTutorial && wasForced && BoardController.isTabBoardViewTop()) this.open();
  }

  private countDots(): void {
    this.dots = (this.dots + 1) % 3;
    for (const dot of [0, 1, 2]) this.setNodeActive(`dot_${dot}`, dot <= this.dots);
  }

  /** Animates a new firefly for the player's team while the match is running. Shows a notice if the match is won. */
  private animateFirefly(): void {
    this.refresh();
    if (this.match?.getIsWin) showNotice({ textKey: 'firefly_news_won', picture: WON_PICTURE });
    const template = this.getPrefabWithName('add_firefly');
    const place = this.getNodeWithName('self_team_value_anim_node');
    if (!template || !place || this.match?.status !== Status.MATCHING) return;
    const node = instantiate(template);
    place.addChild(node);
    node.scale = 0.4;
    tween(node).to(0.4, { scale: 1 }).start();
    tween(node).to(0.4, { y: 40 }).delay(0.3).start();
    const opacity = node.getComponent(Opacity);
    if (!opacity) return;
    tween(opacity)
      .delay(0.7)
      .to(0.3, { opacity: 0 })
      .call(() => node.destroy())
      .start();
  }
}

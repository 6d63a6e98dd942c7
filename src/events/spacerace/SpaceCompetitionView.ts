import { BoxDetailView } from '#activity/kit/BoxDetailView';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { TipsManager } from '#framework/views/TipsManager';
import { RacePage, type Runner } from '../racing/RacePage';
import type { SpaceCompetitionViewController } from './SpaceCompetitionViewController';
import type { SpaceTravelController } from './SpaceTravelController';
import { SpacePlayerAnimation, SpaceTravelPlayerView } from './SpaceTravelPlayerView';

type Ship = Runner<SpaceTravelPlayerView>;

/** The space race: five ships fly up the star river, each to the prize of its place. */
@registerClass('SpaceCompetitionView')
export class SpaceCompetitionView extends RacePage<SpaceTravelPlayerView> {
  private detail: BoxDetailView | undefined;

  viewPrefabDirectory(): string {
    return 'remote/-spaceTravel/main-2/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('goto_broad', () => this.page?.goToBoard());
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('SpaceTravelRuleViewController')?.showView(),
    );
    this.childrenOf('reward').forEach((box, place) => {
      this.addClickEventListenerByName(`spacebox_${place + 1}`, () => this.tellPrize(box, place));
    });
  }

  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  protected get page(): SpaceCompetitionViewController | undefined {
    return Entry.getController('SpaceCompetitionViewController');
  }

  protected makeRacer(slot: number): SpaceTravelPlayerView {
    return new SpaceTravelPlayerView(this, slot);
  }

  protected override async setOut({ racer }: Ship, from: Point): Promise<void> {
    await racer.playerJump(from);
  }

  protected async arrive({ racer, player }: Ship): Promise<void> {
    const box = this.boxOf(player.rankId);
    if (!box) return;
    await racer.playerJumpUp(this.onTrack(box));
    box.active = false;
  }

  protected rest({ racer, player }: Ship): void {
    const box = this.boxOf(player.rankId);
    if (!box) return;
    racer.boundNode.position = this.onTrack(box);
    racer.setAnimation(SpacePlayerAnimation.WalkIdle);
    box.active = false;
  }

  protected async handOut(): Promise<void> {
    const { rules } = this;
    if (rules?.hasRankReward() && !(await this.fetchPrize())) return;
    rules?.travelOn();
  }

  /** From 1. */
  private boxOf(place: number): Node | undefined {
    return this.getNodeWithName(`icon_spacebox_${place}`);
  }

  private tellPrize(box: Node, place: number): void {
    const layer = this.getNodeWithName('page_competition');
    if (layer) this.detail ??= BoxDetailView.on(this, 'box_detail', layer);
    this.detail?.showReward(this.rules?.stage?.rankGift[place] ?? '', box);
  }

  private async fetchPrize(): Promise<boolean> {
    const { rules } = this;
    if (!rules) return false;
    const prize = { packageId: rules.prize, rank: rules.place };
    await Entry.getController('SpaceTravelRankRewardViewController')?.present(prize);
    const isPaid = await rules.requestGetRankReward();
    if (!isPaid) TipsManager.instance?.show('UI_internet_error');
    return isPaid;
  }
}

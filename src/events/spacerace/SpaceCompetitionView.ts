/*
 * Holds the ships and the map of planets in one view and shows one of them at a time. `showPage`
 * is the single place that sets `isOnMap`, which the buttons and `showRace` then read. After a
 * race, `giveRewards` claims the reward for the rank, lets the rules save the gifts and the next
 * stage, and then replays that way on the map. Saving comes before the animation, so the steps
 * after each wait check whether the view is still active and can stop early without losing
 * progress.
 */
import { startGuide } from '#common/guides';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { MatchStageModel } from '#config/generated/models';
import { Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { RacePage } from '../racing/RacePage';
import { RaceOpenSource } from '../racing/RacePageController';
import type { RankRewardController } from '../racing/rankReward';
import { showNewPlanet, showStage } from './NewPlanet';
import { PageTransition } from './PageTransition';
import type { SpaceCompetitionViewController } from './SpaceCompetitionViewController';
import { type Journey, type SpaceTravelController, STAGE_GIFTS } from './SpaceTravelController';
import { SpaceTravelPlayerView } from './SpaceTravelPlayerView';
import { SpaceTravelView } from './SpaceTravelView';

type Page = 'race' | 'map';

/**
 * Stages count from 1 and the array from 0, so stage 3 reads `modelsArray[2]`. A stage without a
 * model falls back to an empty list text instead of throwing.
 */
const giftsOf = (stage: number) => convertConfigPropsToPbDatas(MatchStageModel.modelsArray[stage - 1]?.stageGift ?? '');

/** The page of the space race, with five ships and the map of the planets. */
@registerClass('SpaceCompetitionView')
export class SpaceCompetitionView extends RacePage<SpaceTravelPlayerView> {
  private readonly transition = new PageTransition(this);
  /**
   * Created when the map is first shown and then reused. It stays undefined if the prefab or its
   * layer is missing.
   */
  private map: SpaceTravelView | undefined;
  private isOnMap = false;

  override viewPrefabDirectory(): string {
    return 'remote/-spaceTravel/main-2/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('SpaceTravelRuleViewController')?.showView(),
    );
    this.addClickEventListenerByName('travel_button', () => void this.switchTo('map'));
    this.addClickEventListenerByName('competition_btn', () => void this.switchTo('race'));
  }

  override onOpen(): void {
    super.onOpen();
    showStage(this, this.rules?.record?.currentStage ?? '');
    // Opening starts with the ships, so `isOnMap` is reset here even if the map was shown last.
    this.showPage('race');
  }

  /** World bounds of a node that a tutorial points at. For "players", returns the area of the player's ship. */
  rectOf(name: 'players' | 'guide' | 'reward' | 'travel_button'): Rect | undefined {
    const node = this.getNodeWithName(name);
    // A hidden node has no area to point at, such as `travel_button` while the map is open.
    if (!node?.activeInHierarchy) return undefined;
    const { x, y } = node.worldPosition;
    // The ship gets a fixed area around its position instead of its node's bounds. For a ship at
    // (300, 500), it covers x from 225 to 375 and y from 320 to 580.
    return name === 'players' ? new Rect(x - 75, y - 180, 150, 260) : node.worldBounds;
  }

  protected override startTutorial(): boolean {
    return startGuide('checkSpaceCompetitionGuide');
  }

  protected get rules(): SpaceTravelController | undefined {
    return Entry.getController('SpaceTravelController');
  }

  protected get page(): SpaceCompetitionViewController | undefined {
    return Entry.getController('SpaceCompetitionViewController');
  }

  protected createRacer(slot: number): SpaceTravelPlayerView {
    return new SpaceTravelPlayerView(this, slot);
  }

  protected get rewardWindow(): RankRewardController | undefined {
    return Entry.getController('SpaceTravelRankRewardViewController');
  }

  protected async giveRewards(): Promise<void> {
    const { rules } = this;
    // Without a successful claim, the stage must not advance, so the method ends before the rules
    // are touched.
    if (!(await this.claimRankReward())) return;
    // From here on the gifts and the new stage are saved. Closing the view now skips just the
    // animation.
    const journey = rules?.goToNextPlanet();
    if (!journey || !this.isActive()) return;
    // If the stage has stayed the same, there is no flight to show.
    if (journey.to !== journey.from) await this.showJourney(journey);
  }

  /** Switches from the map to the ships if a race has started or opponents are being searched for. */
  protected override async showRace(): Promise<void> {
    // The comparison with `false` keeps the map open if the rules are not available. The switch is
    // awaited so that the ships are visible before the base class draws the race.
    if (this.isOnMap && this.rules?.canJoinRace === false) await this.switchTo('race');
    await super.showRace();
  }

  protected override renderButtons(): void {
    super.renderButtons();
    // Each button leads to the other page. Both are hidden while rewards are being given, so that
    // the player cannot switch pages during the animation.
    this.setNodeActive('travel_button', !this.isOnMap && !this.isGivingRewards);
    this.setNodeActive('competition_btn', this.isOnMap && !this.isGivingRewards);
  }

  /** Animates the way to the next planet. The rewards are already saved. */
  private async showJourney(journey: Journey): Promise<void> {
    await showNewPlanet(this, journey.to);
    showStage(this, journey.to);
    if (!this.isActive()) return;
    await this.transition.play(() => {
      this.showPage('map');
      // `showPage` has just placed the ship by the saved record, which is already at the next
      // planet. This call must follow it to put the ship back at the start, with as many gifts
      // ahead as were granted on this way.
      this.map?.showShipAt(journey.from, giftsOf, journey.gifts.length);
    });
    if (this.isActive()) await this.map?.animateJourney(journey);
    // Sets the final state whether the flight was completed or skipped, and brings up the arrival
    // label.
    if (this.isActive()) this.map?.showShipAt(journey.to, giftsOf);
  }

  private async switchTo(page: Page): Promise<void> {
    this.page?.report(RaceOpenSource.OwnPages, page === 'map' ? 'travel' : 'match');
    await this.transition.play(() => this.showPage(page));
  }

  private showPage(page: Page): void {
    const { record } = this.rules ?? {};
    this.isOnMap = page === 'map';
    this.setNodeActive('page_competition', !this.isOnMap);
    this.setNodeActive('competition', !this.isOnMap);
    this.setNodeActive('travel', this.isOnMap);
    if (this.isOnMap) this.map ??= this.createMap();
    // Gifts that are already granted stay hidden. With one of two granted, 2 - 1 = 1 bubble is
    // left, the one closer to the next planet.
    if (this.isOnMap && record) this.map?.showShipAt(record.currentStage, giftsOf, STAGE_GIFTS - record.stageGift);
    this.setNodeActive('container', this.isOnMap);
    // Must come after `isOnMap` is set, because the buttons depend on it.
    this.renderButtons();
  }

  /**
   * Returning undefined leaves `map` unset, so the next switch to the map tries again.
   */
  private createMap(): SpaceTravelView | undefined {
    const [template, layer] = [this.getPrefabWithName('page_travel'), this.getNodeWithName('container')];
    if (!template || !layer) return undefined;
    const node = instantiate(template);
    layer.addChild(node);
    const map = new SpaceTravelView(this);
    map.bindNode(node);
    return map;
  }
}

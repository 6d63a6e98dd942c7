import { startGuide } from '#common/guides';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { MatchStageModel } from '#config/generated/models';
import { Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { RacePage } from '../racing/RacePage';
import { Visit } from '../racing/RacePageController';
import type { RankRewardController } from '../racing/rankReward';
import { Crossing } from './Crossing';
import { showNewPlanet, showStage } from './NewPlanet';
import type { SpaceCompetitionViewController } from './SpaceCompetitionViewController';
import { type Journey, type SpaceTravelController, STAGE_GIFTS } from './SpaceTravelController';
import { SpaceTravelPlayerView } from './SpaceTravelPlayerView';
import { SpaceTravelView } from './SpaceTravelView';

/** The ships, or the map of the planets. */
type Page = 'race' | 'map';

const giftsOf = (stage: number) => convertConfigPropsToPbDatas(MatchStageModel.modelsArray[stage - 1]?.stageGift ?? '');

/** The space race: five ships fly up the star river, each to the prize of its place. */
@registerClass('SpaceCompetitionView')
export class SpaceCompetitionView extends RacePage<SpaceTravelPlayerView> {
  private readonly crossing = new Crossing(this);
  private map: SpaceTravelView | undefined;
  private isOnMap = false;

  viewPrefabDirectory(): string {
    return 'remote/-spaceTravel/main-2/prefab';
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('SpaceTravelRuleViewController')?.showView(),
    );
    this.addClickEventListenerByName('travel_button', () => void this.turnTo('map'));
    this.addClickEventListenerByName('competition_btn', () => void this.turnTo('race'));
  }

  override onOpen(): void {
    super.onOpen();
    showStage(this, this.rules?.record?.currentStage ?? '');
    this.turn('race');
  }

  /** What guides point at; the player's ship is taller than its layer. */
  rectOf(name: 'players' | 'guide' | 'reward' | 'travel_button'): Rect | undefined {
    const node = this.getNodeWithName(name);
    if (!node?.activeInHierarchy) return undefined;
    const { x, y } = node.worldPosition;
    return name === 'players' ? new Rect(x - 75, y - 180, 150, 260) : node.worldBounds;
  }

  protected override guide(): boolean {
    return startGuide('checkSpaceCompetitionGuide');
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

  protected get prizeWindow(): RankRewardController | undefined {
    return Entry.getController('SpaceTravelRankRewardViewController');
  }

  protected async handOut(): Promise<void> {
    const { rules } = this;
    if (!(await this.fetchPrize())) return;
    const journey = rules?.travelOn();
    if (!journey || !this.isActive()) return;
    if (journey.to !== journey.from) await this.travel(journey);
  }

  /** The next race has begun, or is looked for: whoever stands before the map comes back to the ships. */
  protected override async showRace(): Promise<void> {
    if (this.isOnMap && this.rules?.isFree === false) await this.turnTo('race');
    await super.showRace();
  }

  protected override drawButtons(): void {
    super.drawButtons();
    this.setNodeActive('travel_button', !this.isOnMap && !this.isHandingOut);
    this.setNodeActive('competition_btn', this.isOnMap && !this.isHandingOut);
  }

  /** Everything of it is in the save; the player sees the new planet, and how his ship gets there. */
  private async travel(journey: Journey): Promise<void> {
    await showNewPlanet(this, journey.to);
    showStage(this, journey.to);
    if (!this.isActive()) return;
    await this.crossing.over(() => {
      this.turn('map');
      this.map?.rest(journey.from, giftsOf, journey.gifts.length);
    });
    if (this.isActive()) await this.map?.travel(journey);
    if (this.isActive()) this.map?.rest(journey.to, giftsOf);
  }

  private async turnTo(page: Page): Promise<void> {
    this.page?.report(Visit.OwnPages, page === 'map' ? 'travel' : 'match');
    await this.crossing.over(() => this.turn(page));
  }

  private turn(page: Page): void {
    const { record } = this.rules ?? {};
    this.isOnMap = page === 'map';
    this.setNodeActive('page_competition', !this.isOnMap);
    this.setNodeActive('competition', !this.isOnMap);
    this.setNodeActive('travel', this.isOnMap);
    if (this.isOnMap) this.map ??= this.makeMap();
    if (this.isOnMap && record) this.map?.rest(record.currentStage, giftsOf, STAGE_GIFTS - record.stageGift);
    this.setNodeActive('container', this.isOnMap);
    this.drawButtons();
  }

  private makeMap(): SpaceTravelView | undefined {
    const [template, layer] = [this.getPrefabWithName('page_travel'), this.getNodeWithName('container')];
    if (!template || !layer) return undefined;
    const node = instantiate(template);
    layer.addChild(node);
    const map = new SpaceTravelView(this);
    map.bindNode(node);
    return map;
  }
}

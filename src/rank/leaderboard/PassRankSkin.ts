import { goToBoard } from '#activity/kit/goToBoard';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { EnActivityType as Event } from '#schema/pb';

/** How the leaderboard looks for one pass. */
export interface SkinSettings {
  readonly activityType: Event;
  readonly atlasPath: string;
  /** Texts with the names of the gardens, and what they say of themselves; two digits follow. */
  readonly groupPre: string;
  readonly subGroupPre: string;
  /** The text for a player without a place. */
  readonly noRankKey: string;
  /** Leads to where the points are earned. */
  readonly onCollectBtnHandle: () => void;
}

/** A pass without a row has no leaderboard. */
const skins: readonly SkinSettings[] = [
  {
    activityType: Event.ACTIVITY_TYPE_MAIN_PASS_CARD,
    atlasPath: 'remote/-passCard/-mainPassCard/rank/rankAtlas',
    groupPre: 'UI_groupb',
    subGroupPre: 'UI_signb',
    noRankKey: 'UI_have_no_resource_d',
    onCollectBtnHandle: goToBoard,
  },
];

/** The skin of a pass with its pictures, while the leaderboard or the choice of a garden needs them. */
export class PassRankSkin {
  private constructor(
    readonly settings: SkinSettings,
    private readonly atlas: SpriteAtlas,
  ) {}

  /** Nothing for a pass without a skin, and when its pictures did not come. */
  static async load(activityType: Event): Promise<PassRankSkin | undefined> {
    const settings = skins.find((each) => each.activityType === activityType);
    if (!settings) Logger.error(`No leaderboard has a look for event ${activityType}.`);
    const spinner = settings && LoadingManager.instance?.showLoading();
    try {
      const atlas = settings && (await Entry.getManager(AssetsManager)?.loadAtlasAsync(settings.atlasPath));
      return atlas && new PassRankSkin(settings, atlas);
    } catch (error) {
      Logger.warn(`The pictures of the leaderboard ${activityType} did not come.`, error);
      return undefined;
    } finally {
      LoadingManager.instance?.hideLoading(spinner);
    }
  }

  loadSpriteByName(name: string): SpriteFrame | undefined {
    return this.atlas.getSpriteFrame(name);
  }

  unLoadAtlas(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(this.settings.atlasPath, 'spriteAtlas');
  }
}

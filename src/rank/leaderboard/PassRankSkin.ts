import { goToBoard } from '#activity/kit/board/goToBoard';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { LoadingManager } from '#framework/views/LoadingManager';
import { EnActivityType as Event } from '#schema/pb';

/** How the leaderboard looks for one pass. */
export interface SkinSettings {
  readonly activityType: Event;
  readonly atlasPath: string;
  /** Beginning of the text keys for the names of the gardens, such as "UI_groupb" in "UI_groupb_01". */
  readonly groupPre: string;
  /** Beginning of the text keys for the second text of each garden, such as "UI_signb" in "UI_signb_01". */
  readonly subGroupPre: string;
  /** Key of the text for a player without a place. */
  readonly noRankKey: string;
  /** Opens the page where the player can earn points. */
  readonly onCollectBtnHandle: () => void;
}

/** Only the passes in this list have a leaderboard. */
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

/** Settings and pictures of one pass, for its leaderboard and for the window in which the player chooses a garden. */
export class PassRankSkin {
  private constructor(
    readonly settings: SkinSettings,
    private readonly atlas: SpriteAtlas,
  ) {}

  /** Loads the skin of a pass. Returns undefined if the pass has no leaderboard, or if its pictures can't be loaded. */
  static async load(activityType: Event): Promise<PassRankSkin | undefined> {
    const settings = skins.find((each) => each.activityType === activityType);
    if (!settings) Logger.error(`There is no leaderboard for event ${activityType}.`);
    const spinner = settings && LoadingManager.instance?.showLoading();
    try {
      const atlas = settings && (await Entry.getManager(AssetsManager)?.loadAtlasAsync(settings.atlasPath));
      return atlas && new PassRankSkin(settings, atlas);
    } catch (error) {
      Logger.warn(`The pictures of the leaderboard for event ${activityType} could not be loaded.`, error);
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

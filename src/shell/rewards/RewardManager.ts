import { loadItemPicture } from '#common/rewards/itemPicture';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import type { Sprite } from '#engine/components/Sprite';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import { loadPiecePicture } from './piecePicture';
import { frameOfReward } from './rewardFrames';

type Picture = Promise<SpriteFrame | undefined>;

export enum RewardStyle {
  /** The same picture as on a counter. */
  Defalut = 0,
  /** The same picture as in a reward box. */
  Box = 1,
}

/** Reward types for the player's profile: frames and business cards. */
export const DECORATIONS: readonly Kind[] = [Kind.REWARD_TYPE_AVATAR_BOX, Kind.REWARD_TYPE_BUSINESS_CARD];
const COMMON = 'gameassets/common-5/common';
const ZODIAC = 'remote/-activity/-yearseve/common_zodiac-3/texture';

/** Loads the pictures of rewards. */
@registerClass('RewardManager')
export class RewardManager extends BaseManager {
  static _commonAtlas: SpriteAtlas | undefined;

  override async onGameStart(): Promise<void> {
    try {
      RewardManager._commonAtlas ??= await RewardManager.loadCommonAtlas();
    } catch (error) {
      Logger.error('The pictures of rewards could not be loaded.', error);
    }
  }

  /**
   * Shows the picture of a reward on `sprite`, or clears the sprite if the reward has no picture. After several calls
   * for the same sprite, the last one counts.
   */
  static async loadRewardSprite(
    type: Kind,
    itemId: string,
    sprite: Sprite,
    style = RewardStyle.Defalut,
    amount?: number,
  ): Promise<void> {
    await showPictureWhenLoaded(sprite, () => RewardManager.getRewardSpriteFrame(type, itemId, style, amount));
  }

  /**
   * Shows the picture of a reward. Without a reward, clears the sprite. Cards that will be drawn at random have one
   * common picture.
   */
  static showReward(sprite: Sprite | undefined, reward: RewardItem | undefined): void {
    if (!sprite) return;
    if (!reward) clearPicture(sprite);
    else if (reward.type === Kind.REWARD_TYPE_RANDOM_MATCH_CARD)
      void showPictureWhenLoaded(sprite, () => RewardManager.frame('cards'));
    else void RewardManager.loadRewardSprite(reward.type, reward.itemId, sprite, RewardStyle.Box, reward.amount);
  }

  static getRewardSpriteFrame(type: Kind, itemId = '', style = RewardStyle.Defalut, amount = 0): Picture {
    if (type === Kind.REWARD_TYPE_MERGE_ITEM) return RewardManager.loadBoardItemSpriteFrame(itemId);
    if (type === Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE) return RewardManager.loadPuzzleSprite(itemId);
    if (type === Kind.REWARD_TYPE_ZODIAC) return RewardManager.loadZodiacSprite(itemId);
    if (type === Kind.REWARD_TYPE_HOTSALE_CARD) return RewardManager.loadHotSaleCardSprite(itemId);
    if (DECORATIONS.includes(type)) return RewardManager.loadDecorationSprite(type, itemId);
    return RewardManager.loadResourceSpriteFrame(type, amount, style);
  }

  static loadResourceSpriteFrame(type: Kind, amount = 0, style = RewardStyle.Defalut): Picture {
    return RewardManager.frame(frameOfReward(style === RewardStyle.Box ? 'box' : 'counter', type, '', amount));
  }

  static async loadBoardItemSpriteFrame(itemId: string): Picture {
    return loadItemPicture.ask(itemId);
  }

  /** Loads the picture of a jigsaw piece. Without an ID, loads the universal piece. */
  static async loadPuzzleSprite(itemId = ''): Picture {
    return loadPiecePicture.ask(Number.parseInt(itemId, 10) || 0);
  }

  static loadHotSaleCardSprite(itemId: string): Picture {
    return RewardManager.frame(frameOfReward('counter', Kind.REWARD_TYPE_HOTSALE_CARD, itemId));
  }

  static async loadDecorationSprite(type: Kind, itemId: string): Picture {
    return Entry.getStatic('DecorateController')?.loadDecorateSpriteWithRewardType(type, itemId);
  }

  static async loadZodiacSprite(itemId: string): Picture {
    return (await Entry.getManager(AssetsManager)?.loadAtlasAsync(ZODIAC))?.getSpriteFrame(`z${itemId}`);
  }

  static loadCommonAtlas(): Promise<SpriteAtlas | undefined> {
    return Entry.getManager(AssetsManager)?.loadAtlasAsync(COMMON) ?? Promise.resolve(undefined);
  }

  /** True for the growth fund and the lifelong fund of the store. They are not shown as rewards. */
  static isNotShowRewardIcon({ type, itemId }: RewardItem): boolean {
    if (type === Kind.REWARD_TYPE_GROWTH_FUND) return itemId === '170012';
    return type === Kind.REWARD_TYPE_LIFELONG__FUND && itemId === '170016';
  }

  /** Returns a picture of the common atlas, which stays loaded. */
  static async frame(name: string | undefined): Picture {
    if (!name) return undefined;
    RewardManager._commonAtlas ??= await RewardManager.loadCommonAtlas();
    return RewardManager._commonAtlas?.getSpriteFrame(name);
  }
}

/*
 * Turns a decoration or reward type and a picture name into a sprite frame. An asynchronous
 * request loads the atlas of the type on first use and keeps it in the static `atlasMap`, then
 * takes the same synchronous lookup that callers can use directly. Reward requests are first
 * translated into a decoration type and a picture name with a suffix.
 */
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EnRewardType, EnDecorateType as Kind } from '#schema/pb';

const ATLASES: { readonly [type in Kind]?: string } = {
  [Kind.DECORATE_TYPE_AVATAR_BOX]: 'avatar_frame',
  [Kind.DECORATE_TYPE_BUSINESS_CARD]: 'user_card',
  [Kind.DECORATE_TYPE_AVATAR]: 'avatar',
};

/** Loads the pictures of frames and cards, also for rewards. */
@registerClass('DecorateController')
export class DecorateController {
  /**
   * Keyed by type, not by atlas name. Two types that resolve to the same atlas name get an entry
   * each.
   */
  static readonly atlasMap = new Map<Kind, SpriteAtlas>();
  /** Avatars that are in the list even if the player does not have them. Empty at the moment. */
  static npcAvatarIds: readonly string[] = [];

  static getDecorateAtlasName(type: Kind): string {
    return ATLASES[type] ?? 'avatar_frame';
  }

  static getDecorateTypeFromRewardType(type: EnRewardType): Kind {
    if (type === EnRewardType.REWARD_TYPE_AVATAR_BOX) return Kind.DECORATE_TYPE_AVATAR_BOX;
    if (type === EnRewardType.REWARD_TYPE_BUSINESS_CARD) return Kind.DECORATE_TYPE_BUSINESS_CARD;
    // Other rewards end up as NONE, which has no entry in `ATLASES`, so their pictures are looked
    // up in `avatar_frame`.
    return Kind.DECORATE_TYPE_NONE;
  }

  static getAtlas(type: Kind): SpriteAtlas | undefined {
    return DecorateController.atlasMap.get(type);
  }

  static isAtlasLoaded(type: Kind): boolean {
    return DecorateController.atlasMap.has(type);
  }

  /**
   * Starts no load: the result is undefined as long as the atlas of the type is not in `atlasMap`.
   */
  static loadDecorateSpriteSync(type: Kind, name: string): SpriteFrame | undefined {
    return DecorateController.getAtlas(type)?.getSpriteFrame(name);
  }

  /** Returns a picture. Loads its atlas first, if necessary. */
  static async loadDecorateSprite(type: Kind, name: string): Promise<SpriteFrame | undefined> {
    if (!DecorateController.isAtlasLoaded(type)) {
      const atlas = DecorateController.getDecorateAtlasName(type);
      const loaded = await Entry.getManager(AssetsManager)?.loadAtlasAsync(`remote/decorate/${atlas}/${atlas}`);
      // A failed load leaves no entry, so the next request for this type tries again.
      if (loaded) DecorateController.atlasMap.set(type, loaded);
    }
    return DecorateController.loadDecorateSpriteSync(type, name);
  }

  /**
   * Reward pictures have names of their own: the card "2990001" is looked up as "2990001_reward"
   * in `user_card`.
   */
  static loadDecorateSpriteWithRewardType(type: EnRewardType, id: string): Promise<SpriteFrame | undefined> {
    return DecorateController.loadDecorateSprite(
      DecorateController.getDecorateTypeFromRewardType(type),
      `${id}_reward`,
    );
  }
}

declare module '#framework/classes/Statics' {
  interface Statics {
    DecorateController: typeof DecorateController;
  }
}

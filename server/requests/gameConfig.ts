import { make } from '#schema/codec';
import { type NsGameConfig, type NsGameVersionConfig, NsGameVersionConfigSchema } from '#schema/pb';
import type { World } from '../World';

/** Returns the tables that were replaced while the server runs. The game has all other tables itself. */
export const gameConfig = (world: World): NsGameConfig => world.config;

export function gameVersionConfig(world: World): NsGameVersionConfig {
  const { enableIosReview, enableIap, enableFirstBuyPowerFree } = world.versionConfig;
  return make(NsGameVersionConfigSchema, { enableIosReview, enableIap, enableFirstBuyPowerFree });
}

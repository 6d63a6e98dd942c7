import { GuideModel } from '#config/generated/models';
import type { GuideManager } from './GuideManager';

/** Whatever belongs to one row of the table of guides. */
export abstract class BaseGuide {
  constructor(
    readonly configId: string,
    readonly guideManager: GuideManager,
  ) {}

  get config(): GuideModel | undefined {
    return GuideModel.getModelById(this.configId);
  }
}

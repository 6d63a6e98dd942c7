import { GuideModel } from '#config/generated/models';
import type { GuideManager } from './GuideManager';

/** Base class for the targets and actions of one tutorial step (a row of the table "guides"). */
export abstract class BaseGuide {
  constructor(
    readonly configId: string,
    readonly guideManager: GuideManager,
  ) {}

  get config(): GuideModel | undefined {
    return GuideModel.getModelById(this.configId);
  }
}

import { EventPageController } from '#activity/kit/pages/EventPageController';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import type { JigsawController } from './JigsawController';
import type { JigsawView } from './JigsawView';

/** Where the player has opened the page. The number is used in reports. */
export enum JigsawOpenSource {
  Entrance = 1,
  Board = 2,
}

const ATLAS_PATH = 'remote/-jigsaw/jigsawnum/jigsaw_num';

/** Opens the page of the jigsaw event, and loads the pictures of the pieces. */
@viewController('JigsawViewController')
export class JigsawViewController extends EventPageController<JigsawView> {
  protected override readonly until = 'endOfShow';
  private atlas: Promise<SpriteAtlas | undefined> | undefined;

  protected get rules(): JigsawController | undefined {
    return Entry.getController('JigsawController');
  }

  getJigsawImageByPoint(point: number): Promise<SpriteFrame | undefined> {
    return this.getNumJigsawImageByPoint(point);
  }

  /** Returns the picture of a piece. The atlas with all pieces stays in memory after it was loaded. */
  async getNumJigsawImageByPoint(point: number): Promise<SpriteFrame | undefined> {
    this.atlas ??= Entry.getManager(AssetsManager)?.loadAtlasAsync(ATLAS_PATH);
    try {
      return (await this.atlas)?.getSpriteFrame(`jigsaw_${point}`);
    } catch (error) {
      this.atlas = undefined;
      throw error;
    }
  }

  protected override showLevelTooLow(): void {
    TipsManager.instance?.show('UI_tishi_lowlevel');
  }
}

/*
 * Shows a character's drawing together with its name picture and a line of text, and tells the
 * caller when that is over. A request builds two asset paths, loads both assets at the same time
 * and hands them to the view as one set. Loaded assets stay in two maps keyed by path, so a second
 * request reuses them, and the same keys are used to release them when the view is destroyed.
 */
import type { SpineData, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { NpcDrawingView } from './NpcDrawingView';

const ROOT = 'remote/-drawing/';

export enum DrawingAnimations {
  Enter = 'Enter',
  Idle = 'Idle',
  Exit = 'Exit',
}

export interface Drawing {
  readonly spine: SpineData;
  readonly name: SpriteFrame;
  /** Text key of the line that the character says. */
  readonly content: string;
  /** Sound that is played when the character has appeared. Can be "". */
  readonly audio: string;
}

/** Shows a large drawing of a character, and a line of text. */
@viewController('NpcDrawingViewController')
export class NpcDrawingViewController extends BaseViewController<NpcDrawingView> {
  private readonly spines = new Map<string, SpineData>();
  private readonly names = new Map<string, SpriteFrame>();

  /** Shows a drawing. Calls `done` when the player has closed it, or if it could not be loaded. */
  showDrawing(character: string, drawing: string, content: string, audio: string, done?: () => void): void {
    // `show` catches its own errors, so `done` also runs after a failed load. Without `done`,
    // `then` receives undefined, which is allowed and does nothing.
    void this.show(character, drawing, content, audio).then(done);
  }

  spinePathForNPCAndAnimation(character: string, drawing: string): string {
    // For example, character "a" with drawing "b" gives "remote/-drawing/a/b". The name picture
    // lies in the same folder, so it is shared by the drawings of one character.
    return `${ROOT}${character}/${drawing}`;
  }

  npcNamePathForNPC(character: string): string {
    return `${ROOT}${character}/name`;
  }

  viewDidDestroy(): void {
    const assets = Entry.getManager(AssetsManager);
    for (const path of this.spines.keys()) assets?.releaseAsset(path, 'spine');
    for (const path of this.names.keys()) assets?.releaseSpriteFrame(path);
    this.spines.clear();
    this.names.clear();
  }

  private async show(character: string, drawing: string, content: string, audio: string): Promise<void> {
    try {
      const [spine, name] = await Promise.all([
        this.loadSpine(this.spinePathForNPCAndAnimation(character, drawing)),
        this.loadName(this.npcNamePathForNPC(character)),
      ]);
      // Both assets are needed. If one is undefined, nothing is shown and the promise resolves at
      // once.
      if (spine && name) await showAndWait(this, { spine, name, content, audio } satisfies Drawing);
    } catch (error) {
      Logger.warn(
        `The drawing "${drawing}" of ${character} could not be loaded. The story continues without it.`,
        error,
      );
    }
  }

  private async loadSpine(path: string): Promise<SpineData | undefined> {
    const spine = this.spines.get(path) ?? (await Entry.getManager(AssetsManager)?.loadSpineAsync(path));
    // An undefined result is not stored, so a later request tries the path again and
    // `viewDidDestroy` does not release an asset that never came.
    if (spine) this.spines.set(path, spine);
    return spine;
  }

  private async loadName(path: string): Promise<SpriteFrame | undefined> {
    const name = this.names.get(path) ?? (await Entry.getManager(AssetsManager)?.loadSpriteFrameAsync(path));
    if (name) this.names.set(path, name);
    return name;
  }
}

/*
 * Puts the age picture for the current platform on the node's sprite and opens a details popup
 * when the node is clicked. The popup is added to the scene and not to this node, so destroying
 * this node does not remove it. For that reason the component keeps the popup and one reference to
 * its prefab, and gives up both in `onDestroy`.
 */
import type { Prefab, SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { CLICK } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { loadResource } from '#framework/assets/loadResource';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';

export enum Age {
  UNKNOWN = 0,
  EIGHT = 8,
  TWELVE = 12,
}

export interface AgePromptConfig {
  /** The runtime for which `age` applies, such as "ANDROID". */
  readonly platform: string;
  readonly age: Age;
}

/** Shows for which age the game is suitable. In the Android app, a tap opens details. */
@component('AgePrompt', { single: true })
export class AgePrompt extends Component {
  @stored ageSprites: readonly SpriteFrame[] = [];
  @stored agePromptConfigs: readonly AgePromptConfig[] = [];
  @stored defaultAge = Age.EIGHT;
  private popup: Node | undefined;
  private template: Prefab | undefined;

  override onLoad(): void {
    const ownConfig = this.agePromptConfigs.find(({ platform }) => platform === ports.runtime.platform);
    // Only a missing entry leads to `defaultAge`. An entry with age 0 counts and gives
    // "age_prompt_0", while no entry gives "age_prompt_8" unless another default is stored.
    const name = `age_prompt_${ownConfig?.age ?? this.defaultAge}`;
    const sprite = this.getComponent(Sprite);
    if (sprite) sprite.spriteFrame = this.ageSprites.find((frame) => frame.name === name);
    this.node.on(CLICK, this.showDetails, this);
  }

  override onDestroy(): void {
    this.popup?.destroy();
    this.template?.decRef();
  }

  private async showDetails(): Promise<void> {
    // A popup that was closed is no longer valid, so the next tap opens a new one.
    if (ports.runtime.platform !== 'ANDROID' || this.popup?.isValid) return;
    try {
      const prefab = await loadResource('prefabs/age_prompt_view', 'prefab');
      const { scene } = engine;
      // The component may have been destroyed during the load. Its `onDestroy` has then already
      // run and could not remove a popup created now.
      if (!this.isValid || !scene) return;
      // `??=` skips `addRef()` if a reference is already held, so the single `decRef()` in
      // `onDestroy` balances it, however often the popup was opened.
      this.template ??= prefab.addRef();
      this.popup = instantiate(prefab);
      scene.addChild(this.popup);
    } catch (error) {
      Logger.warn('The details about the age rating could not be opened.', error);
    }
  }
}

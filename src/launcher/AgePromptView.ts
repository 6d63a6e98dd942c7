/*
 * Fills the popup with a text resource and destroys its node on a click on the close button or the
 * mask. The buttons are connected before the text is requested, so the popup can be closed while
 * the text is loading or after that has failed.
 */
import { Component } from '#engine/Component';
import { type Button, CLICK } from '#engine/components/Button';
import type { Label } from '#engine/components/Label';
import type { Layout } from '#engine/components/Layout';
import { component, stored } from '#engine/metadata';
import { loadResource } from '#framework/assets/loadResource';
import { Logger } from '#framework/host/Logger';

/** Explains for which age the game is suitable. */
@component('AgePromptView', { single: true })
export class AgePromptView extends Component {
  @stored layout: Layout | undefined = undefined;
  @stored contentLabel: Label | undefined = undefined;
  @stored closeButton: Button | undefined = undefined;
  @stored maskButton: Button | undefined = undefined;

  override onLoad(): void {
    for (const button of [this.closeButton, this.maskButton]) button?.node.on(CLICK, () => this.node.destroy(), this);
    void this.showText();
  }

  private async showText(): Promise<void> {
    try {
      const { text } = await loadResource('txts/age_prompt', 'text');
      // A click may have destroyed the popup during the load, and the label must then be left
      // alone.
      if (!this.isValid || !this.contentLabel) return;
      this.contentLabel.text = text;
      // Runs after the text is set, so that the layout takes the new content into account.
      this.layout?.updateLayout();
    } catch (error) {
      Logger.warn('The text about the age rating could not be loaded.', error);
    }
  }
}

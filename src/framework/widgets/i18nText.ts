/*
 * Keeps a text key with its parameters and passes the translation to whatever component a subclass
 * writes to. Setting the key or the parameters, and enabling the component, all end in
 * `resetValue`, which looks up the text and hands it to `show`.
 */
import { Component } from '#engine/Component';
import { stored } from '#engine/metadata';
import { i18nManager, type Translated } from '../texts/i18nManager';

/** Shows a text in the player's language, by its key. */
export abstract class i18nText extends Component implements Translated {
  @stored i18nKey = '';
  @stored i18nParams: readonly string[] = [];

  get string(): string {
    return this.i18nKey;
  }

  set string(key: string) {
    this.i18nKey = key;
    this.resetValue();
  }

  get params(): readonly string[] {
    return this.i18nParams;
  }

  set params(params: readonly string[]) {
    this.i18nParams = params;
    this.resetValue();
  }

  setParams(...values: (string | number)[]): void {
    // Numbers become strings, so `setParams(3, 'a')` stores `['3', 'a']`.
    this.params = values.map(String);
  }

  resetValue(): void {
    this.show(i18nManager.getLabel(this.i18nKey, this.i18nParams));
  }

  override onEnable(): void {
    this.register(true);
    this.resetValue();
  }

  override onDisable(): void {
    this.register(false);
  }

  protected abstract show(text: string): void;
  protected abstract register(add: boolean): void;
}

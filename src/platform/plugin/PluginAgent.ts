import { SDKAgent } from '../SDKAgent';
import type { PluginInfo } from './PluginInfo';

/** What a runtime says of an offer of its own. */
export interface ActivityResult {
  readonly errCode?: number;
  /** Which price was paid. */
  readonly payInfo?: string | number;
  readonly outTradeNo?: string;
  readonly level?: number;
}

export type ActivityCallback = (ok: boolean, result: ActivityResult) => void;

/** Something that a runtime itself offers on top of the game. */
export abstract class PluginAgent extends SDKAgent<PluginInfo> {
  abstract isEnable(): boolean;
  /** Old runtimes never answer. */
  abstract showActivity(answer: ActivityCallback): void;

  setUserId(_uid: string): void {}

  protected onDestroy(): void {}
}

import { SDKAgent } from '../SDKAgent';
import type { PluginInfo } from './PluginInfo';

/** Result of an offer that the host, such as WeChat, shows itself. */
export interface ActivityResult {
  readonly errCode?: number;
  /** Tells which price was paid. */
  readonly payInfo?: string | number;
  readonly outTradeNo?: string;
  readonly level?: number;
}

export type ActivityCallback = (ok: boolean, result: ActivityResult) => void;

/** Base class for functions that a runtime adds to the game. */
export abstract class PluginAgent extends SDKAgent<PluginInfo> {
  abstract isEnable(): boolean;
  /** Old runtimes never call `answer`. */
  abstract showActivity(answer: ActivityCallback): void;

  setUserId(_uid: string): void {}

  protected onDestroy(): void {}
}

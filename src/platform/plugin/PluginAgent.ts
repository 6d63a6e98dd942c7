import { SDKAgent } from '../SDKAgent';
import type { PluginInfo } from './PluginInfo';

/** Result of an offer that the host, such as WeChat, shows in its own window. */
export interface ActivityResult {
  readonly errCode?: number;
  /** Id of the price that was paid, such as "1310002". */
  readonly payInfo?: string | number;
  readonly outTradeNo?: string;
  readonly level?: number;
}

export type ActivityCallback = (ok: boolean, result: ActivityResult) => void;

/** Base class of plug-ins. A plug-in shows an offer of the host, such as WeChat. */
export abstract class PluginAgent extends SDKAgent<PluginInfo> {
  abstract isEnable(): boolean;
  /** Shows the offer. `callback` may never be called. */
  abstract showActivity(callback: ActivityCallback): void;

  setUserId(_uid: string): void {}

  protected onDestroy(): void {}
}

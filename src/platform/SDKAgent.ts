import type { SDKParameter } from './SDKParameter';

/** Base class for agents. An agent connects the game to one service of a channel, such as its login or payment. */
export abstract class SDKAgent<Parameter extends SDKParameter = SDKParameter> {
  /** Shows a message to the player. */
  sdkCallMsg: ((text: string) => void) | undefined;

  protected abstract onInit(parameter: Parameter): void;
  protected abstract onDestroy(): void;
  abstract setUserId(uid: string, extra?: unknown): void;

  init(parameter: Parameter): void {
    this.onInit(parameter);
  }

  destroy(): void {
    this.onDestroy();
  }

  isNativeH5Pay(): boolean {
    return false;
  }
}

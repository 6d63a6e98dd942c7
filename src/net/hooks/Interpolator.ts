import type { NetworkRequest } from '../NetworkRequest';

export interface HookClass {
  new (request: NetworkRequest): Interpolator;
  canInitWithRequest(request: NetworkRequest): boolean;
}

/** Looks at one reply for what it means to the whole game, whichever feature asked. */
export abstract class Interpolator {
  /** False for hooks that exist to act on failures. */
  protected readonly skipWhenFailure: boolean = true;

  constructor(readonly request: NetworkRequest) {}

  static canInitWithRequest(_request: NetworkRequest): boolean {
    return true;
  }

  execute(): void {
    const { response } = this.request;
    if (response && (response.isSuccess || !this.skipWhenFailure)) this.onExecute();
  }

  protected abstract onExecute(): void;
}

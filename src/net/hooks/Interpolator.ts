import type { NetworkRequest } from '../NetworkRequest';

export interface HookClass {
  new (request: NetworkRequest): Interpolator;
  canInitWithRequest(request: NetworkRequest): boolean;
}

/**
 * Base class for hooks. A hook checks responses for something that concerns the whole game, such as the server time.
 */
export abstract class Interpolator {
  /** True if the hook ignores refused requests. */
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

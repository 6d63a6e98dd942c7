import { DEFAULT_TIMEOUT } from './NetworkDefines';

/** Address of the server for HTTP requests, and the parameters for the heads of requests. */
export class NetworkConfiguration {
  /** Timeout of HTTP requests in seconds. */
  timeout = DEFAULT_TIMEOUT;
  readonly parameters = new Map<string, unknown>();

  constructor(readonly baseURL: string) {}

  get isBaseURLValid(): boolean {
    return this.baseURL !== '';
  }

  addParamerter(name: string, value: unknown): this {
    this.parameters.set(name, value);
    return this;
  }

  hasPararameter(name: string): boolean {
    return (this.parameters.get(name) ?? undefined) !== undefined;
  }

  getPararameter(name: string): unknown {
    return this.parameters.get(name);
  }

  forEach(visit: (value: unknown, name: string) => void): void {
    this.parameters.forEach(visit);
  }
}

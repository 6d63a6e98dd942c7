import { DEFAULT_TIMEOUT } from './NetworkDefines';

/** Where the game server is, and what every request tells it. */
export class NetworkConfiguration {
  /** Seconds. */
  timeout = DEFAULT_TIMEOUT;
  /** In the order in which they were first set. */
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

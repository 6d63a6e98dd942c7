/** Address of the server room, and the parameters for logins and requests. */
export class SocketConfig {
  /** In seconds. */
  heartbeatInterval = 10;
  readonly parameters = new Map<string, unknown>();

  constructor(
    private readonly hostname = '',
    private readonly port = 0,
  ) {}

  get url(): string {
    if (!this.hostname) return '';
    // `hostname` can also be a path. Its host is added when the connection opens.
    const address = /^(wss?:\/\/|\/)/.test(this.hostname) ? this.hostname : `ws://${this.hostname}`;
    return this.port > 0 ? `${address}:${this.port}` : address;
  }

  get parameterKeys(): string[] {
    return [...this.parameters.keys()];
  }

  setParameter(name: string, value: unknown): this {
    this.parameters.set(name, value);
    return this;
  }

  hasParameter(name: string): boolean {
    return (this.parameters.get(name) ?? undefined) !== undefined;
  }

  getParameter(name: string): unknown {
    return this.parameters.get(name);
  }

  forEach(visit: (value: unknown, name: string) => void): void {
    this.parameters.forEach(visit);
  }
}

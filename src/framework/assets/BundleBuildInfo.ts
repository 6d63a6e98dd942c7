/** The build record: one line of text with the version, the servers, and the checksums of the two lists of bundles. */
export class BundleBuildInfo {
  readonly platform: string;
  /** URL of the game server. */
  readonly baseUrl: string;
  /** URL of the resource server, without "/" at the end. */
  readonly resBaseUrl: string;
  readonly channel: string;
  readonly localBundleInfoMd5: string;
  readonly remoteBundleInfoMd5: string;
  readonly package: string;
  readonly version: string;
  readonly hotupdate: boolean;
  /** Time of the build in milliseconds. A newer build has a higher number. */
  readonly timestamp: number;
  readonly sceneBgPath: string;
  readonly socketUrl: string;

  constructor(text = '') {
    const fields = text.trim().split('|');
    const field = (index: number): string => fields[index] ?? '';
    this.platform = field(0);
    this.baseUrl = field(1);
    this.resBaseUrl = field(2);
    this.channel = field(3);
    this.localBundleInfoMd5 = field(4);
    this.remoteBundleInfoMd5 = field(5);
    this.package = field(6);
    this.version = field(7);
    this.hotupdate = Number.parseInt(field(8), 10) > 0;
    this.timestamp = fields.length > 9 ? Number.parseInt(field(9), 10) : 0;
    this.sceneBgPath = field(10);
    this.socketUrl = field(11);
  }

  get isValid(): boolean {
    const needed = [
      this.platform,
      this.baseUrl,
      this.socketUrl,
      this.localBundleInfoMd5,
      this.remoteBundleInfoMd5,
      this.package,
      this.version,
    ];
    return needed.every(Boolean) && !Number.isNaN(this.timestamp);
  }

  get isResourceUrlValid(): boolean {
    return this.resBaseUrl !== '';
  }

  /**
   * URL of the folder for this platform and channel on the resource server, with "/" at the end. Empty if there is no
   * resource server.
   */
  get resourceBaseUrl(): string {
    if (!this.isResourceUrlValid) return '';
    return `${this.resBaseUrl}/${this.platform}/${this.channel && `${this.channel}/`}`;
  }

  higherThan(other: BundleBuildInfo | undefined): boolean {
    return !other?.isValid || (this.isValid && this.timestamp > other.timestamp);
  }

  toString(): string {
    return [
      this.platform,
      this.baseUrl,
      this.resBaseUrl,
      this.channel,
      this.localBundleInfoMd5,
      this.remoteBundleInfoMd5,
      this.package,
      this.version,
      this.hotupdate ? 1 : 0,
      this.timestamp,
      this.sceneBgPath,
      this.socketUrl,
    ]
      .join('|')
      .trim();
  }
}

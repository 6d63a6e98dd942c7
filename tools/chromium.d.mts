export function launchOptions(...args: readonly string[]): {
  readonly executablePath: string | undefined;
  readonly args: string[];
};

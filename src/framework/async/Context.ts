import { Logger } from '../host/Logger';

/** Data that the tasks of a pipeline share: input, output, and other values by name. */
export class Context {
  private environment = new Map<string, unknown>();
  private frozen = false;
  private input: unknown = null;
  private output: unknown = null;

  /** Stores a value by its key. Returns false if the key exists already and `overwrite` is false. */
  putDataIntoEnvironment(key: string, value: unknown, overwrite = false): boolean {
    if (this.frozen) throw new Error('Evnironment readonly');
    if (this.environment.has(key) && !overwrite) {
      Logger.debug(`Key ${key} already exists in environment.`);
      return false;
    }
    this.environment.set(key, value);
    return true;
  }

  retrieveDataFromEnvironment<T>(key: string, fallback: T | null = null): T | null {
    return this.environment.has(key) ? (this.environment.get(key) as T) : fallback;
  }

  get environmentKeys(): readonly string[] {
    return [...this.environment.keys()];
  }

  get isReadonly(): boolean {
    return this.frozen;
  }

  readonly(): void {
    this.frozen = true;
  }

  putInputData(data: unknown): void {
    this.input = data;
  }

  retrieveInputData<T>(): T | null {
    return this.input as T | null;
  }

  putOutputData(data: unknown): void {
    this.output = data;
  }

  retrieveOutputData<T>(): T | null {
    return this.output as T | null;
  }

  clear(): void {
    this.environment = new Map();
    this.frozen = false;
    this.input = null;
    this.output = null;
  }
}

import { BaseModel } from './BaseModel';
import type { LiveParts } from './LiveParts';
import { OWN_MODELS, type OwnModels } from './ownModels';
import { isLoaded, type PartName, SAVE_PARTS } from './saveParts';
import type { SaveModels, UserDataModel } from './UserDataModel';
import type { UserModelOptions } from './UserModelOptions';

/** These are messages, which the save holds as they are. */
const MESSAGES = ['', 'decorateInfo', 'passCardData'] as const;

type FeaturePart = Exclude<PartName, keyof OwnModels | (typeof MESSAGES)[number]>;

/** The save's own models are always there, those of features once they are loaded. */
type Models = OwnModels & {
  readonly [Name in FeaturePart & keyof SaveModels]: SaveModels[Name] | undefined;
};

abstract class PartsByName extends BaseModel {
  protected abstract live: LiveParts<UserDataModel>;
  protected readonly loaded: ReadonlySet<string>;

  constructor(options: UserModelOptions) {
    super();
    this.loaded = new Set(SAVE_PARTS.filter((part) => isLoaded(part, options)).map((part) => part.model));
  }

  /** The part is there, live and understood. */
  has(model: string): boolean {
    return this.loaded.has(model) && this.live.get(model) !== undefined;
  }

  protected partNamed(name: string): object | undefined {
    if (this.loaded.has(name)) return this.live.get(name);
    if (name in OWN_MODELS) throw new Error(`"${name}" was left out when this save was loaded.`);
    return undefined;
  }
}

for (const { model } of SAVE_PARTS) {
  if (MESSAGES.some((name) => name === model)) continue;
  Object.defineProperty(PartsByName.prototype, model, {
    get(this: PartsByName) {
      return this.partNamed(model);
    },
  });
}

/** The live models of the save under the names of their parts: `save.playerData`. */
export const LiveModels = PartsByName as abstract new (options: UserModelOptions) => PartsByName & Models;

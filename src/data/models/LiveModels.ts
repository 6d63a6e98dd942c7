import type { SaveModels, UserDataModel } from '../UserDataModel';
import { BaseModel } from './BaseModel';
import type { LiveParts } from './LiveParts';
import { OWN_MODELS, type OwnModels } from './ownModels';
import { isLoaded, type PartName, SAVE_PARTS } from './saveParts';
import type { UserModelOptions } from './UserModelOptions';

/** Values of `model` in `SAVE_PARTS` for parts that have no model. */
const MESSAGES = ['', 'decorateInfo', 'passCardData'] as const;

type FeaturePart = Exclude<PartName, keyof OwnModels | (typeof MESSAGES)[number]>;

/** The models of features are undefined until their code is loaded. Those in `OWN_MODELS` are never undefined. */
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

  /** True if this save was created with the part, and the code of its model is loaded. */
  has(model: string): boolean {
    return this.loaded.has(model) && this.live.get(model) !== undefined;
  }

  protected getPart(name: string): object | undefined {
    if (this.loaded.has(name)) return this.live.get(name);
    if (name in OWN_MODELS) throw new Error(`This save was loaded without the part "${name}".`);
    return undefined;
  }
}

for (const { model } of SAVE_PARTS) {
  if (MESSAGES.some((name) => name === model)) continue;
  Object.defineProperty(PartsByName.prototype, model, {
    get(this: PartsByName) {
      return this.getPart(model);
    },
  });
}

/** Base class that offers each model under the name of its part, such as `save.playerData`. */
export const LiveModels = PartsByName as abstract new (options: UserModelOptions) => PartsByName & Models;

import type { Message } from '@bufbuild/protobuf';
import type { ISerializationModel } from './ISerializationModel';

export type ModelMaker<Owner> = (owner: Owner) => ISerializationModel;

/**
 * Contains the stored protobuf messages, and the models that are created from them. If the code of a feature is not
 * loaded, its message is kept unchanged, so that no data is lost.
 */
export class LiveParts<Owner> {
  private readonly models = new Map<string, ISerializationModel>();

  constructor(
    private readonly owner: Owner,
    private readonly makers: ReadonlyMap<string, ModelMaker<Owner>>,
    private readonly stored: Map<string, Message>,
    private readonly onModelCreated: (model: ISerializationModel) => void = () => {},
  ) {}

  /**
   * Returns the model of a part, and creates it at the first call. Returns undefined if the feature of the part is not
   * loaded.
   */
  get(name: string): ISerializationModel | undefined {
    const existing = this.models.get(name);
    if (existing) return existing;
    const model = this.makers.get(name)?.(this.owner).deserialization(this.stored.get(name));
    if (!model) return undefined;
    this.models.set(name, model);
    this.onModelCreated(model);
    return model;
  }

  /** Replaces the stored message. The next `get` creates a new model from it. */
  replace(name: string, message: Message): void {
    this.models.delete(name);
    this.stored.set(name, message);
  }

  /** Applies changes by the server. A model without `override` is replaced. */
  applyServerChange(name: string, message: Message): void {
    const model = this.get(name);
    if (model?.override) model.override(message);
    else this.replace(name, message);
  }

  /** Calls `leave` of each model, because another save replaces this one. */
  leave(): void {
    for (const model of this.models.values()) model.leave?.();
  }

  /** Returns the message to store, including fields that only newer versions of the game know. */
  message(name: string): Message | undefined {
    const stored = this.stored.get(name);
    const currentMessage = this.models.get(name)?.serialization();
    if (currentMessage && stored?.$unknown) currentMessage.$unknown ??= stored.$unknown;
    return currentMessage ?? stored;
  }
}

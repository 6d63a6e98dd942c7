import type { Message } from '@bufbuild/protobuf';

/** A part of the save as the game lives with it; it becomes its stored message and comes back from it. */
export interface ISerializationModel<M extends Message = Message> {
  /** A new message built from the model. */
  serialization(): M;
  /** Fills the model; a missing message leaves its defaults. */
  deserialization(message: M | undefined): this;
  /** Lays a correction of the server over the model. */
  override?(message: M): void;
  /** Refills the producers of a board for the time the game was closed; called once, right after loading. */
  recoverProduceItemStore?(lastLoginTime: number): void;
  /** Another save has taken its place: nothing of it may run on. */
  leave?(): void;
}

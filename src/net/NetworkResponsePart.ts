/*
 * Pairs one decoded message with its id, its result code and the bytes it was decoded from, so
 * that a caller can judge each message of a response on its own.
 */
import type { Message } from '@bufbuild/protobuf';
import { EnErrorCode } from '#schema/apiMsg';
import type { EnMid } from '#schema/pb';

/** One message of a response or push, with its own result code. */
export class NetworkResponsePart<M extends Message = Message> {
  constructor(
    readonly code: EnErrorCode,
    readonly cmd: EnMid,
    readonly content: M,
    readonly serverMessage = '',
    /** The encoded content. */
    readonly raw: Uint8Array = new Uint8Array(),
  ) {}

  /**
   * Leaves `raw` empty, so a part created here carries no encoded form of `content`.
   */
  static from<M extends Message>(code: EnErrorCode, cmd: EnMid, content: M, message?: string): NetworkResponsePart<M> {
    return new NetworkResponsePart(code, cmd, content, message);
  }

  get isSuccess(): boolean {
    return this.code === EnErrorCode.CODE_SUCCESS;
  }

  as(): M {
    return this.content;
  }

  toJSON(): { cmd: EnMid; code: EnErrorCode; content: M } {
    return { cmd: this.cmd, code: this.code, content: this.content };
  }
}

/*
 * Decodes a posted form into a request and echoes its message id in an otherwise empty reply, sent
 * as base64 text.
 */
import { create } from '@bufbuild/protobuf';
import { base64Decode, base64Encode } from '@bufbuild/protobuf/wire';
import type { HttpReply } from '#framework/host/ports';
import { decode, encode } from '#schema/codec';
import { NcMessageSchema, NsMessageSchema } from '#schema/pb';

/** Returns a successful response without content to a request over HTTP. */
export async function answerForm(form: string): Promise<HttpReply> {
  // Percent-decoding must come before base64 decoding, because `+` may arrive escaped as `%2B`.
  const { head } = decode(NcMessageSchema, base64Decode(decodeURIComponent(form.replace(/^data=/, ''))));
  const reply = encode(NsMessageSchema, create(NsMessageSchema, { msgId: head?.msgId ?? '' }));
  return { status: 200, bytes: new TextEncoder().encode(base64Encode(reply)) };
}

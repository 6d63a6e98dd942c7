import type { Machine, RuntimeSocket } from './Machine';

/* Replacements for web APIs that the game's libraries use. `addMissingWebApis` installs those that a runtime lacks. */

const UNSENT = 0;
const OPEN = 1;
const CLOSED = 3;

const createSocketClass = (connect: NonNullable<Machine['connectSocket']>) =>
  class {
    static readonly OPEN = OPEN;
    binaryType = 'arraybuffer';
    readyState = UNSENT;
    onopen: ((event: object) => void) | undefined;
    onmessage: ((event: object) => void) | undefined;
    onclose: ((event: object) => void) | undefined;
    onerror: ((event: object) => void) | undefined;
    private readonly socket: RuntimeSocket;

    constructor(url: string) {
      this.socket = connect({ url });
      this.socket.onOpen(() => {
        this.readyState = OPEN;
        this.onopen?.({});
      });
      this.socket.onMessage(({ data }) => this.onmessage?.({ data }));
      this.socket.onClose(({ code = 1006, reason = '' }) => {
        this.readyState = CLOSED;
        this.onclose?.({ code, reason });
      });
      this.socket.onError(({ errMsg = '' }) => this.onerror?.({ code: 0, reason: errMsg }));
    }

    /** Copies typed arrays, because the runtime can only send whole buffers. */
    send(data: string | Uint8Array | ArrayBuffer): void {
      const isView = ArrayBuffer.isView(data);
      this.socket.send({ data: isView ? (new Uint8Array(data).buffer as ArrayBuffer) : data });
    }

    close(code?: number, reason?: string): void {
      this.socket.close({ ...(code && { code }), ...(reason && { reason }) });
    }
  };

/** Replacement for `URL`. Accepts only absolute addresses. */
class SimpleUrl {
  readonly protocol: string;
  readonly hostname: string;
  readonly port: string;
  readonly pathname: string;
  readonly searchParams: { toString(): string };

  constructor(readonly href: string) {
    const [, protocol, hostname, port = '', pathname = '/', search = ''] =
      /^(\w+:)\/\/([^/:?]+)(?::(\d+))?(\/[^?#]*)?(?:\?([^#]*))?/.exec(href) ?? [];
    if (!protocol || !hostname) throw new TypeError(`"${href}" is not an absolute address.`);
    this.protocol = protocol;
    this.hostname = hostname;
    this.port = port;
    this.pathname = pathname;
    this.searchParams = { toString: () => search };
  }
}

class Utf8Encoder {
  encode(text: string): Uint8Array {
    const escaped = encodeURIComponent(text);
    const bytes: number[] = [];
    for (let i = 0; i < escaped.length; i++) {
      const isEscaped = escaped[i] === '%';
      bytes.push(isEscaped ? Number.parseInt(escaped.slice(i + 1, i + 3), 16) : escaped.charCodeAt(i));
      if (isEscaped) i += 2;
    }
    return new Uint8Array(bytes);
  }
}

/** `String.fromCharCode()` gets about this many characters at once, because the number of arguments is limited. */
const MAX_CODES = 4096;

class Utf8Decoder {
  decode(data: ArrayBuffer | Uint8Array = new Uint8Array()): string {
    const bytes = data instanceof Uint8Array ? data : new Uint8Array(data);
    const codeUnits: number[] = [];
    let text = '';
    for (let i = 0; i < bytes.length; ) {
      const first = bytes[i++] ?? 0;
      const extraBytes = first < 0x80 ? 0 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
      let code = extraBytes ? first & (0x3f >> extraBytes) : first;
      for (let k = 0; k < extraBytes; k++) code = (code << 6) | ((bytes[i++] ?? 0) & 0x3f);
      if (code < 0x10000) codeUnits.push(code);
      else codeUnits.push(0xd800 + ((code - 0x10000) >> 10), 0xdc00 + ((code - 0x10000) & 0x3ff));
      if (codeUnits.length < MAX_CODES && i < bytes.length) continue;
      text += String.fromCharCode(...codeUnits);
      codeUnits.length = 0;
    }
    return text;
  }
}

/**
 * Replacement for `Proxy`. Returns the object itself. The Colyseus library uses proxies only for access to its lists and
 * maps by index or key, as in `list[0]`. The game calls only their `toJSON()`.
 */
function NoProxy(target: object): object {
  return target;
}

/**
 * Adds the web APIs that the runtime lacks. Must run early, because some libraries look for them only when they are
 * loaded.
 */
export function addMissingWebApis(machine: Machine): void {
  const globals = globalThis as unknown as Record<string, unknown>;
  const connect = machine.connectSocket?.bind(machine);
  if (connect) globals.WebSocket ??= createSocketClass(connect);
  globals.URL ??= SimpleUrl;
  globals.TextEncoder ??= Utf8Encoder;
  globals.TextDecoder ??= Utf8Decoder;
  globals.navigator ??= { userAgent: '' };
  globals.Proxy ??= NoProxy;
  globals.performance ??= { now: () => Date.now() };
}

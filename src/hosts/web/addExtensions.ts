type Pointer = Parameters<WebGLRenderingContext['vertexAttribPointer']>;

/** What is set again when a vertex array object is bound: the vertex attributes and the index buffer. */
interface VertexArray {
  readonly attributes: Map<number, { readonly buffer: WebGLBuffer | null; readonly pointer: Pointer }>;
  indexBuffer: WebGLBuffer | null;
}

/**
 * Adds the WebGL 1 extensions that PixiJS needs, if they are missing. Some runtimes do not even have `getExtension`.
 */
export function addExtensions(context: WebGLRenderingContext): void {
  const getExtension = (context.getExtension as WebGLRenderingContext['getExtension'] | undefined)?.bind(context);
  const added: Record<string, unknown> = {};
  if (!getExtension?.('OES_vertex_array_object')) added.OES_vertex_array_object = vertexArrays(context);
  if (!getExtension?.('OES_element_index_uint')) added.OES_element_index_uint = shortenIndices(context);
  context.getExtension = (name: string) => (added[name] ?? getExtension?.(name) ?? null) as null;
}

/**
 * Imitates vertex array objects. When such an object is bound, all of its attributes and its index buffer are set
 * again.
 */
function vertexArrays(context: WebGLRenderingContext): OES_vertex_array_object {
  const create = (): VertexArray => ({ attributes: new Map(), indexBuffer: null });
  const initial = create();
  let boundArray = initial;
  let arrayBuffer: WebGLBuffer | null = null;
  const bindBuffer = context.bindBuffer.bind(context);
  const setPointer = context.vertexAttribPointer.bind(context);
  context.bindBuffer = (target, buffer) => {
    if (target === context.ELEMENT_ARRAY_BUFFER) boundArray.indexBuffer = buffer;
    else arrayBuffer = buffer;
    bindBuffer(target, buffer);
  };
  context.vertexAttribPointer = (...pointer) => {
    boundArray.attributes.set(pointer[0], { buffer: arrayBuffer, pointer });
    setPointer(...pointer);
  };
  return {
    VERTEX_ARRAY_BINDING_OES: 0x85b5,
    createVertexArrayOES: create,
    deleteVertexArrayOES() {},
    isVertexArrayOES: (array) => array !== null,
    bindVertexArrayOES(array) {
      const next = (array as VertexArray | null) ?? initial;
      for (const index of boundArray.attributes.keys())
        if (!next.attributes.has(index)) context.disableVertexAttribArray(index);
      boundArray = next;
      for (const [index, { buffer, pointer }] of next.attributes) {
        bindBuffer(context.ARRAY_BUFFER, buffer);
        setPointer(...pointer);
        context.enableVertexAttribArray(index);
      }
      bindBuffer(context.ARRAY_BUFFER, arrayBuffer);
      bindBuffer(context.ELEMENT_ARRAY_BUFFER, next.indexBuffer);
    },
  };
}

/** Converts indices from 32 to 16 bits, which is enough for 16384 rectangles in one call. */
function shortenIndices(context: WebGLRenderingContext): OES_element_index_uint {
  const setData = context.bufferData.bind(context) as (target: number, data: unknown, usage: number) => void;
  const setPart = context.bufferSubData.bind(context);
  const draw = context.drawElements.bind(context);
  const isLong = (target: number, data: unknown): data is Uint32Array =>
    target === context.ELEMENT_ARRAY_BUFFER && data instanceof Uint32Array;
  context.bufferData = (target: number, data: unknown, usage: number) => {
    if (!isLong(target, data)) return setData(target, data, usage);
    // Allocates as many bytes as PixiJS has requested, although 16-bit indices need only half of them.
    setData(target, data.byteLength, usage);
    return setPart(target, 0, new Uint16Array(data));
  };
  context.bufferSubData = (target: number, offset: number, data: AllowSharedBufferSource) =>
    isLong(target, data) ? setPart(target, offset / 2, new Uint16Array(data)) : setPart(target, offset, data);
  context.drawElements = (mode, count, type, offset) =>
    type === context.UNSIGNED_INT
      ? draw(mode, count, context.UNSIGNED_SHORT, offset / 2)
      : draw(mode, count, type, offset);
  return {};
}

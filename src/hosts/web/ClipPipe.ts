import {
  type Bounds,
  type Container,
  type Effect,
  ExtensionType,
  type InstructionPipe,
  type InstructionSet,
  Matrix,
  type RenderTarget,
  type WebGLRenderer,
} from 'pixi.js';
import type { Rect } from '#engine/math';

/** Clips a container to a rectangle. Needs fewer draw calls than a mask with shapes. */
export class Clip implements Effect {
  readonly pipe = 'clip';
  readonly priority = 0;

  constructor(
    readonly container: Container,
    /** Clip rectangle in the coordinates of the clipped node, in which y points up. */
    public rect: Rect,
  ) {}

  addBounds(bounds: Bounds): void {
    const { x, top, right, y } = this.rect;
    const { a, b, c, d, tx, ty } = this.container.worldTransform;
    const xs = [a * x - c * top, a * right - c * top, a * x - c * y, a * right - c * y];
    const ys = [b * x - d * top, b * right - d * top, b * x - d * y, b * right - d * y];
    bounds.addFrame(Math.min(...xs) + tx, Math.min(...ys) + ty, Math.max(...xs) + tx, Math.max(...ys) + ty);
  }

  addLocalBounds(bounds: Bounds): void {
    const { x, top, right, y } = this.rect;
    bounds.addFrame(x, -top, right, -y);
  }

  destroy(): void {}
}

interface ClipStep {
  readonly renderPipeId: 'clip';
  readonly canBundle: false;
  readonly clip: Clip | undefined;
}

interface Scissors {
  readonly target: RenderTarget;
  readonly left: number;
  readonly bottom: number;
  readonly right: number;
  readonly top: number;
}

const toTarget = new Matrix();

/** Clips containers with the scissor test of the graphics card. */
export class ClipPipe implements InstructionPipe<ClipStep> {
  static readonly extension = { type: [ExtensionType.WebGLPipes], name: 'clip' } as const;
  private readonly stack: Scissors[] = [];

  constructor(private readonly renderer: WebGLRenderer) {
    // A clip rectangle is measured in pixels of one render target. Turns the rectangle off while something is drawn
    // into another target, such as a group that is faded as a whole.
    const { adaptor } = renderer.renderTarget;
    const start = adaptor.startRenderPass.bind(adaptor);
    adaptor.startRenderPass = (target, ...more) => {
      if (this.stack.length) renderer.gl.disable(renderer.gl.SCISSOR_TEST);
      start(target, ...more);
      if (this.stack.length) this.applyClip();
    };
  }

  push(effect: Effect, _container: Container, instructions: InstructionSet): void {
    this.add(effect as Clip, instructions);
  }

  pop(_effect: Effect, _container: Container, instructions: InstructionSet): void {
    this.add(undefined, instructions);
  }

  execute({ clip }: ClipStep): void {
    if (clip) this.stack.push(this.measure(clip));
    else this.stack.pop();
    this.applyClip();
  }

  destroy(): void {
    this.stack.length = 0;
  }

  private add(clip: Clip | undefined, instructions: InstructionSet): void {
    this.renderer.renderPipes.batch.break(instructions);
    const step: ClipStep = { renderPipeId: 'clip', canBundle: false, clip };
    instructions.add(step);
  }

  private applyClip(): void {
    const { gl, renderTarget } = this.renderer;
    const last = this.stack.at(-1);
    if (!last || last.target !== renderTarget.renderTarget) {
      gl.disable(gl.SCISSOR_TEST);
      return;
    }
    gl.enable(gl.SCISSOR_TEST);
    gl.scissor(last.left, last.bottom, Math.max(0, last.right - last.left), Math.max(0, last.top - last.bottom));
  }

  /**
   * Returns the clip rectangle in pixels of the current render target, without the parts that an outer clip rectangle
   * of the same target hides.
   */
  private measure({ container, rect }: Clip): Scissors {
    const { globalUniforms, renderTarget } = this.renderer;
    const { uProjectionMatrix, uWorldTransformMatrix } = globalUniforms.uniformGroup.uniforms as {
      uProjectionMatrix: Matrix;
      uWorldTransformMatrix: Matrix;
    };
    const { a, b, c, d, tx, ty } = toTarget
      .copyFrom(container.groupTransform)
      .prepend(uWorldTransformMatrix)
      .prepend(uProjectionMatrix);
    const { viewport } = renderTarget;
    const across = [rect.x, rect.right].flatMap((x) => [rect.y, rect.top].map((y) => a * x - c * y + tx));
    const up = [rect.x, rect.right].flatMap((x) => [rect.y, rect.top].map((y) => b * x - d * y + ty));
    const pixel = (share: number, start: number, size: number) => Math.round(start + ((share + 1) / 2) * size);
    const scissors = {
      target: renderTarget.renderTarget,
      left: pixel(Math.min(...across), viewport.x, viewport.width),
      right: pixel(Math.max(...across), viewport.x, viewport.width),
      bottom: pixel(Math.min(...up), viewport.y, viewport.height),
      top: pixel(Math.max(...up), viewport.y, viewport.height),
    };
    const outer = this.stack.at(-1);
    if (outer?.target !== scissors.target) return scissors;
    return {
      target: scissors.target,
      left: Math.max(outer.left, scissors.left),
      right: Math.min(outer.right, scissors.right),
      bottom: Math.max(outer.bottom, scissors.bottom),
      top: Math.min(outer.top, scissors.top),
    };
  }
}

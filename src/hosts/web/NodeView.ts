/*
 * Mirrors one engine node as a PixiJS container. `applyChanges` receives the node's change flags
 * and passes them to the steps for transform, pictures and opacity. Updating the pictures also
 * updates the mask, and calls `arrange` if the set of own views has changed. `arrange` then brings
 * the container's children into drawing order: stencil, own pictures, views of child nodes.
 */
import { AlphaFilter, Container, Graphics } from 'pixi.js';
import type { Component } from '#engine/Component';
import { Change } from '#engine/changes';
import { DrawGroup } from '#engine/components/DrawGroup';
import { Opacity } from '#engine/components/Opacity';
import { StencilMask } from '#engine/components/StencilMask';
import type { Node } from '#engine/Node';
import { Clip } from './ClipPipe';
import { makePicture } from './makePicture';
import { trace } from './pictures/DrawingPicture';
import type { Picture, PictureContext } from './pictures/Picture';

const RADIANS = Math.PI / 180;

/** The PixiJS container of one node. Contains the pictures of its components, and the views of its child nodes. */
export class NodeView extends Container {
  /**
   * The order of insertion is the drawing order of the node's own pictures.
   */
  private readonly pictures = new Map<Component, Picture>();
  /**
   * At most one of `clip` and `stencil` is set. `updateMask` removes one before it creates the
   * other.
   */
  private clip: Clip | undefined;
  private stencil: Graphics | undefined;
  /**
   * Exists only while the node fades as a whole, with an alpha between 0 and 1.
   */
  private fadeFilter: AlphaFilter | undefined;

  constructor(
    readonly node: Node,
    private readonly pictureContext: PictureContext,
  ) {
    super();
  }

  get hasPicture(): boolean {
    return this.pictures.size > 0;
  }

  applyChanges(changeFlags: number): void {
    if (changeFlags & Change.Transform) this.applyTransform();
    if (changeFlags & (Change.Content | Change.Size)) this.updatePictures();
    // Content counts too, because an Opacity component may have been added or removed.
    if (changeFlags & (Change.Opacity | Change.Active | Change.Content)) this.applyOpacity();
  }

  /** Updates the children of this container and their order. Leaves out child nodes that have no view yet. */
  arrange(): void {
    const neededViews: Container[] = [];
    if (this.stencil) neededViews.push(this.stencil);
    for (const picture of this.pictures.values()) neededViews.push(picture.view);
    // Adding a view that still belongs to another parent takes it away from there.
    for (const child of this.node.childrenInDrawOrder) if (child.view instanceof NodeView) neededViews.push(child.view);
    const currentViews = this.children;
    // Removes surplus views first, so that the others keep their places. From A, B, C to B, C,
    // nothing needs to move once A is gone. Iterates over a copy, because `removeChild` changes
    // the list.
    if (currentViews.length > neededViews.length) {
      const neededSet = new Set(neededViews);
      for (const child of [...currentViews]) if (!neededSet.has(child)) this.removeChild(child);
    }
    neededViews.forEach((view, index) => {
      if (currentViews[index] !== view) this.addChildAt(view, Math.min(index, currentViews.length));
    });
    // The needed views now stand at the front, so what is left behind them is outdated. From A to
    // B, the lengths are equal and the first removal is left out; B is inserted before A, and A is
    // removed here.
    if (currentViews.length > neededViews.length) this.removeChildren(neededViews.length);
    this.groupContent();
  }

  /** Updates all pictures after the pixel density or the fonts have changed. */
  repaint(): void {
    this.updatePictures();
  }

  override destroy(): void {
    if (this.destroyed) return;
    for (const picture of this.pictures.values()) picture.destroy();
    this.pictures.clear();
    // Needs the container intact, because it detaches the clip or the mask before it destroys the
    // stencil.
    this.removeMask();
    this.fadeFilter?.destroy();
    // Does not destroy the views of child nodes, because a child may have moved to another parent.
    super.destroy();
  }

  private applyTransform(): void {
    const { x, y, scaleX, scaleY, angle } = this.node;
    // The engine's y axis points up and its angles run counterclockwise; in PixiJS, both are the
    // other way round. A node at y = 100 with an angle of 90 gets y = -100 and a rotation of -π/2.
    this.position.set(x, -y);
    this.scale.set(scaleX, scaleY);
    this.rotation = -angle * RADIANS;
  }

  /**
   * Fades either by the container's alpha, which applies to each picture separately, or by a
   * filter, which fades the finished image of the whole subtree. With the filter, overlapping
   * pictures don't shine through each other. An opacity of 51 gives an alpha of 0.2; a missing or
   * disabled component gives 1.
   */
  private applyOpacity(): void {
    const component = this.node.getComponent(Opacity);
    const alpha = component?.enabled ? component.opacity / 255 : 1;
    this.visible = this.node.active && alpha > 0;
    // At 0 nothing is visible and at 1 nothing fades, so the filter's extra drawing pass is
    // spared.
    if (!component?.together || alpha === 0 || alpha === 1) {
      // Detaches the filter before it is destroyed, so that the container doesn't draw with a
      // destroyed one.
      if (this.fadeFilter) this.filters = [];
      this.fadeFilter?.destroy();
      this.fadeFilter = undefined;
      this.alpha = alpha;
      return;
    }
    // The filter does the fading. An alpha left over from before would fade the node twice.
    this.alpha = 1;
    if (this.fadeFilter) {
      this.fadeFilter.alpha = alpha;
      return;
    }
    this.fadeFilter = new AlphaFilter({ alpha });
    this.filters = [this.fadeFilter];
  }

  private updatePictures(): void {
    const { components } = this.node;
    let changed = false;
    for (const component of components) {
      let picture = this.pictures.get(component);
      if (!picture) {
        picture = makePicture(component, this.pictureContext);
        // Components without a picture are not stored, so `makePicture` is asked again at the next
        // update.
        if (!picture) continue;
        this.pictures.set(component, picture);
        changed = true;
      }
      // `update` may replace the picture's view. The container would then still hold the old one,
      // so `arrange` must run.
      const oldView = picture.view;
      picture.update();
      changed ||= picture.view !== oldView;
    }
    for (const [component, picture] of this.pictures) {
      // Destroyed components are no longer found by the loop above. Deleting from a Map during its
      // iteration is allowed.
      if (component.isValid) continue;
      picture.destroy();
      this.pictures.delete(component);
      changed = true;
    }
    const stencil = this.stencil;
    this.updateMask();
    // The stencil is a child of this container, so a new or removed one needs a place in the
    // order. The clip is only an effect.
    if (changed || stencil !== this.stencil) this.arrange();
    if (!this.isRenderGroup && this.node.getComponent(DrawGroup)) this.enableRenderGroup();
  }

  /**
   * Chooses between three states: no mask, a clip for the plain rectangle of the node's bounds,
   * and a drawn stencil for shapes or inverted masks. Runs at each change of content or size, so
   * existing clips and stencils are reused and only get new bounds or shapes.
   */
  private updateMask(): void {
    const mask = this.node.getComponent(StencilMask);
    if (!mask?.enabled) {
      this.removeMask();
      return;
    }
    const { shapes, inverted } = mask;
    if (!shapes && !inverted) {
      if (this.stencil) this.removeMask();
      if (this.clip) this.clip.rect = this.node.bounds;
      else {
        this.clip = new Clip(this, this.node.bounds);
        this.addEffect(this.clip);
      }
      return;
    }
    if (this.clip) this.removeMask();
    const { x, y, width, height } = this.node.bounds;
    this.stencil ??= new Graphics();
    // The stencil is kept between updates. Without this, old shapes would remain part of the mask.
    this.stencil.clear();
    // An inverted mask without shapes hides the rectangle of the node's bounds.
    trace(this.stencil, shapes ?? [{ kind: 'rect', x, y, width, height }]);
    this.stencil.fill(0xffffff);
    this.setMask({ mask: this.stencil, inverse: inverted });
  }

  /**
   * Handles both kinds of mask, and does nothing if there is none.
   */
  private removeMask(): void {
    if (this.clip) this.removeEffect(this.clip);
    this.clip = undefined;
    if (!this.stencil) return;
    // Must come before `destroy`, so that the container no longer refers to the destroyed stencil.
    this.mask = null;
    this.stencil.destroy();
    this.stencil = undefined;
  }

  /**
   * If a clipped node contains only one child node, makes the child's view a render group. PixiJS then moves the child
   * as a whole when it is scrolled.
   */
  private groupContent(): void {
    if (!this.clip) return;
    // Own pictures are children as well, so a node that draws something itself gets no group here.
    const [content, more] = this.children;
    if (content instanceof NodeView && !more && !content.isRenderGroup) content.enableRenderGroup();
  }
}

import type { Prefab } from '#engine/assets/assets';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { type Point, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { Entry } from '#framework/Entry';
import type { GameBoardLayer } from '../layers/GameBoardLayer';

const formatNodeName = (path: string): string => path.slice(path.lastIndexOf('/') + 1);

interface Template {
  readonly container: Node;
  /** The visible nodes. Their keys are created by `key()`. */
  readonly visibleNodes: Map<string, Node>;
}

/**
 * Animations on the cells. Each `template` is the name or path of a prefab, whose nodes are reused. A cell shows at
 * most one node of each prefab.
 */
export class FrameAnimations {
  private readonly templates = new Map<string, Template>();

  constructor(private readonly layer: GameBoardLayer) {}

  /** Makes the animation of a prefab available. Its nodes are added to a new container in `parent`. */
  register(template: string, parent: Node, prefab?: Prefab): void {
    if (this.templates.has(template)) return;
    if (prefab) this.pools?.setRecyclePrefab(template, prefab);
    const container = new Node(formatNodeName(template));
    parent.addChild(container);
    this.templates.set(template, { container, visibleNodes: new Map() });
  }

  /**
   * Loads a prefab that not all boards need. Resolves with false if the load has failed or the board is gone. If a
   * retry succeeds later, the cells are refreshed.
   */
  async load(template: string, parent?: Node): Promise<boolean> {
    if (!this.layer.isValid()) return false;
    if (!this.pools?.isPrefabLoaded(template)) {
      await this.pools?.preloadRecyclePrefab(template, () => this.registerLoadedTemplate(template, parent));
    }
    if (!this.layer.isValid() || !this.pools?.isPrefabLoaded(template)) return false;
    this.register(template, parent ?? this.layer.boundNode);
    return true;
  }

  has(template: string): boolean {
    return this.templates.has(template);
  }

  key(template: string, { x, y }: Point): string {
    return `${template}_${x + 1}_${y + 1}`;
  }

  shownAt(template: string, vector: Point): Node | undefined {
    return this.templates.get(template)?.visibleNodes.get(this.key(template, vector));
  }

  /** Returns a node for a cell. Restarts the node's animation, unless `keepsPlaying` is true. */
  dequeueFrameAnimation(template: string, vector: Point, keepsPlaying = false): Node | undefined {
    const node = this.dequeueSingle(template);
    if (!node) return undefined;
    const key = this.key(template, vector);
    node.name = formatNodeName(key);
    this.templates.get(template)?.visibleNodes.set(key, node);
    if (!keepsPlaying) void node.getComponent(ClipPlayer)?.play();
    return node;
  }

  /** Returns a node that belongs to no cell, so that the caller can move it. */
  dequeueSingle(template: string): Node | undefined {
    const found = this.templates.get(template);
    if (!found || !this.layer.isValid()) return undefined;
    const node = this.pools?.syncDequeueReuseNode(template);
    if (node) found.container.addChild(node);
    return node;
  }

  containerOf(template: string): Node | undefined {
    return this.templates.get(template)?.container;
  }

  /** Shows an animation on a cell. Returns undefined if the cell already shows this animation. */
  showFrameAnimationAtVector(template: string, vector: Point, keepsPlaying = false, offset = ZERO): Node | undefined {
    const center = this.centerOf(vector);
    if (!center || this.shownAt(template, vector)) return undefined;
    const node = this.dequeueFrameAnimation(template, vector, keepsPlaying);
    if (node) node.position = { x: center.x + offset.x, y: center.y + offset.y };
    return node;
  }

  /** Plays an animation once, and then removes its node. `setup` can change the node before the animation starts. */
  showFrameAnimationAutoRecycleAtVector(template: string, vector: Point, setup?: (node: Node) => void): void {
    if (this.shownAt(template, vector)) return;
    const node = this.dequeueFrameAnimation(template, vector, true);
    if (!node) return;
    const center = this.centerOf(vector);
    if (center) node.position = center;
    setup?.(node);
    void this.playThenHide(template, vector, node);
  }

  async playThenHide(template: string, vector: Point, node: Node, clip?: string): Promise<void> {
    const end = await node.getComponent(ClipPlayer)?.play(clip);
    if (end !== 'stopped' && this.shownAt(template, vector) === node) this.hideFrameAnimationAtVector(template, vector);
  }

  hideFrameAnimationAtVector(template: string, vector: Point): void {
    const node = this.shownAt(template, vector);
    if (!node) return;
    this.templates.get(template)?.visibleNodes.delete(this.key(template, vector));
    node.getComponent(ClipPlayer)?.stop();
    this.pools?.enqueueReuseNode(template, node);
  }

  /** Destroys the reusable nodes of all animations. */
  clear(): void {
    for (const template of this.templates.keys()) this.pools?.clearPool(template);
    this.templates.clear();
  }

  /** Called when a retry has loaded a prefab. Refreshes all cells, because any of them may need it. */
  private registerLoadedTemplate(template: string, parent?: Node): void {
    if (!this.layer.isValid() || this.has(template)) return;
    this.register(template, parent ?? this.layer.boundNode);
    const { boardView, gameBoardContext } = this.layer;
    boardView.refreshGridDisplay(...gameBoardContext.gameBoard.boardGrids.map(({ vector }) => vector));
  }

  private centerOf(vector: Point): Point | undefined {
    return this.layer.gameBoardContext.gameBoard.gridAt(vector)?.rect.center;
  }

  private get pools(): RecyclePoolManager | undefined {
    return Entry.getManager(RecyclePoolManager);
  }
}

import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetHolder } from '#framework/views/AssetHolder';
import type { BaseView } from '#framework/views/BaseView';
import { TableViewCell } from '#framework/widgets/TableViewCell';
import type { LayerView } from '../album/list/LayerView';
import { showCover } from '../album/list/showCover';

/**
 * One kind of part in a `HistoryRow`, such as all covers or all names. Each kind has its own container node in the row.
 */
export interface PartKind<Item> {
  readonly container: string;
  readonly template: string;
  readonly view: new (page: BaseView) => LayerView<Item>;
  /** Covers are loaded later than the other parts. Until then the placeholder is visible. */
  readonly role?: 'cover' | 'placeholder';
}

/**
 * A row of a history page. Parts are created when needed. Parts that are not needed are hidden, because the list reuses
 * its rows.
 */
export class HistoryRow<Item> extends TableViewCell {
  readonly row: Node;
  private readonly pieces = new Map<PartKind<Item>, LayerView<Item>[]>();

  constructor(
    private readonly page: BaseView,
    template: string,
    private readonly kinds: readonly PartKind<Item>[],
    private readonly prepare: (piece: LayerView<Item>) => void = () => {},
  ) {
    super();
    this.row = instantiateNamed(page.getPrefabWithName(template), template);
    this.addContent(this.row);
  }

  setDatas(items: readonly Item[]): void {
    for (const kind of this.kinds) {
      const made = this.pieces.get(kind) ?? [];
      while (made.length < items.length) made.push(this.createPiece(kind));
      this.pieces.set(kind, made);
      for (const [place, piece] of made.entries()) piece.setData(items[place]);
    }
  }

  showCovers(): void {
    const placeholders = this.piecesFor('placeholder');
    for (const [i, cover] of this.piecesFor('cover').entries()) {
      if (cover.boundNode.active) void showCover(cover, placeholders[i]);
    }
  }

  protected override onRecycle(): void {
    for (const piece of [...this.pieces.values()].flat()) piece.onClear();
  }

  private piecesFor(role: PartKind<Item>['role']): readonly LayerView<Item>[] {
    return this.kinds.filter((kind) => kind.role === role).flatMap((kind) => this.pieces.get(kind) ?? []);
  }

  private createPiece({ container, template, view }: PartKind<Item>): LayerView<Item> {
    const piece = new view(this.page);
    const prefab = this.row.getComponent(AssetHolder)?.findPrefab(template);
    piece.bindNode(instantiateNamed(prefab, template));
    this.row.find(container)?.addChild(piece.boundNode);
    this.prepare(piece);
    return piece;
  }
}

function instantiateNamed(prefab: Parameters<typeof instantiate>[0] | undefined, name: string): Node {
  if (!prefab) throw new Error(`The history page needs a prefab "${name}", but has none.`);
  return instantiate(prefab);
}

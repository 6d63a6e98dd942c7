/*
 * Feeds a recycling table with one row per room id and lets callers reach a row by its room. The
 * table asks back through the data source methods for the number, height and content of rows, and
 * each cell looks up its room by index in the same list. setRoomIds only stores that list;
 * onChapterOpen then makes the table load again. Lookups by room go through the rows that exist at
 * that moment, so refreshing or animating a room without a row does nothing.
 */
import type { Prefab } from '#engine/assets/assets';
import { instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import type { ChapterMapViewController } from './ChapterMapViewController';
import { RoadMapCell, RoomPanel } from './RoadMapCell';

const ROW_HEIGHT = 480;

/** The list of rooms in one chapter. */
export class RoomRoadMapView
  extends ChildView<'remote/-views/roomroadmap/room_road_map_view'>
  implements TableViewDataSource
{
  private roomIds: readonly string[] = [];

  constructor(
    private readonly map: BaseView,
    private readonly controller: ChapterMapViewController,
  ) {
    super(map);
  }

  override onInit(): void {
    const { tableView } = this;
    if (!tableView) return;
    tableView.dataSource = this;
    tableView.init();
    // The map also receives these touches, because a horizontal drag changes the chapter.
    for (const event of [TouchEvent.Start, TouchEvent.Move, TouchEvent.End, TouchEvent.Cancel]) {
      tableView.node.on(event, (touch) => {
        touch.isLetThrough = true;
      });
    }
  }

  get tableView(): QXTableView | undefined {
    return this.getComponentWithName('scroll_view', QXTableView);
  }

  setRoomIds(ids: readonly string[]): void {
    this.roomIds = ids;
  }

  onChapterOpen(): void {
    this.tableView?.recycleAllCells();
    this.tableView?.reload();
  }

  /** Scrolls to the room. If the chapter does not contain it, scrolls to the first room. */
  scrollToRoom(roomId: string, seconds = 0): void {
    const row = this.roomIds.indexOf(roomId);
    if (row < 0) this.tableView?.scrollToIndex(0, seconds);
    else this.tableView?.scrollToIndexCenter(row, seconds);
  }

  getRoomCell(roomId: string): RoomPanel | undefined {
    return this.panels.find((card) => card.roomId === roomId);
  }

  /** The rows that exist at the moment, from top to bottom. The table creates only rows in or near the visible area. */
  get cells(): readonly RoadMapCell[] {
    const cells = this.tableView?.cellsAtLayer(0) ?? [];
    // Sorting by index makes the result independent of the order in which the table returns its
    // cells.
    return cells
      .filter((cell) => cell instanceof RoadMapCell)
      .toSorted((one, other) => one.repsentedIndex - other.repsentedIndex);
  }

  refreshCell(roomId: string): void {
    this.getRoomCell(roomId)?.refresh();
  }

  async playCellCompleteAnimation(roomId: string): Promise<void> {
    // Resolves at once if the room has no row at the moment, so the animation is seen only if the
    // table has already been scrolled to the room.
    await this.getRoomCell(roomId)?.complete();
  }

  async playCellUnlockAnimation(roomId: string): Promise<void> {
    await this.getRoomCell(roomId)?.unlock();
  }

  tableViewNumberOfCells(): number {
    return this.roomIds.length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: number): TableViewCell {
    // The prefab is looked up only if the table has no cell to reuse, so a missing prefab throws
    // only when a new cell is needed.
    return table.dequeueReusableCellAt(index, layer) ?? this.makeCell(this.getPrefabWithName('road_map_cell'));
  }

  private get panels(): readonly RoomPanel[] {
    return this.cells.map(({ room }) => room);
  }

  private makeCell(template: Prefab | undefined): RoadMapCell {
    if (!template) throw new Error('The map has no prefab "road_map_cell".');
    const room = new RoomPanel(this.map, this.controller);
    room.bindNode(instantiate(template));
    // The callback reads roomIds when it is called, not when the cell is made. A cell that is
    // reused after setRoomIds therefore finds its room in the new list, and an index past the end
    // gives undefined.
    return new RoadMapCell(room, (index) => this.roomIds[index]);
  }
}

// The rooms of one chapter, one below the other.
import { ScrollView } from '#engine/components/ScrollView';
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { lookUp } from '../../../kit/cells';

const size = [750, 1334] as const;
const content = node('content', { size, anchor: [0.5, 0] });
const list = node(
  'scroll_view',
  { size },
  [
    part(ScrollView, { content }),
    // Draws rows up to 200 units beyond the list, so that they fill the area behind a notch.
    part(QXTableView, { fillDirection: TableViewFillDirection.UpDown, seenBeyond: 200 }),
    // Leaves space below the list for the row of chapters.
    part(Widget, { left: 0, right: 0, top: 56, bottom: 196 }),
  ],
  [content],
);

export default node(
  'room_road_map_view',
  { size },
  [
    lookUp([list]),
    part(AssetHolder, { prefabs: [asset('prefab', 'remote/-views/roomroadmap/road_map_cell')] }),
    part(Widget, { top: 0, bottom: 0 }),
  ],
  [list],
);

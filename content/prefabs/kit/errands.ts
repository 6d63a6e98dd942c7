import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nRichText } from '#framework/widgets/i18nRichText';

/** A character of a commission. Code sets the skeleton. */
export const friend = (place: NodeProps): NodeDraft =>
  node('npc_spine', place, [
    part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
  ]);

/** A text that can contain colours and line breaks. */
export const words = (width: number, place: NodeProps = {}): NodeDraft =>
  node('content_label', { ...place, size: [width, 96] }, [
    part(RichText, { fontSize: 32, lineHeight: 48, maxWidth: width, color: color.ink9 }),
    part(i18nRichText),
  ]);

/** A row for pictures that code adds side by side. */
export const shelf = (name: string, gap: number, place: NodeProps, pictures: readonly NodeDraft[] = []): NodeDraft =>
  node(
    name,
    place,
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap })],
    pictures,
  );

// Pieces of the screens in which a friend asks for help, thanks, and writes a letter.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { i18nRichText } from '#framework/widgets/i18nRichText';

/** Whoever asks; code gives the skeleton. */
export const friend = (place: NodeProps): NodeDraft =>
  node('npc_spine', place, [
    part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
  ]);

/** What is said, or written; colours and breaks are allowed. */
export const words = (width: number, place: NodeProps = {}): NodeDraft =>
  node('content_label', { ...place, size: [width, 96] }, [
    part(RichText, { fontSize: 32, lineHeight: 48, maxWidth: width, color: color.ink9 }),
    part(i18nRichText),
  ]);

/** Things side by side, as code adds them. */
export const shelf = (name: string, gap: number, place: NodeProps, pictures: readonly NodeDraft[] = []): NodeDraft =>
  node(
    name,
    place,
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: gap })],
    pictures,
  );

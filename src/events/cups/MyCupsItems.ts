import { startGuide } from '#common/guides';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { releaseTrophy, showTrophy } from './trophyFigure';

/** Horizontal distance between a trophy and the center of its shelf. */
const TROPHY_OFFSET_X = 150;

/** A shelf of the cabinet, with space for one trophy. */
@registerClass('MyCupsItems')
export class MyCupsItems extends ChildView<'remote/-cup/mycups/cups_item'> {
  cupId = '';
  private loadedTrophy = '';

  override onDestroy(): void {
    if (this.loadedTrophy) releaseTrophy(this.loadedTrophy);
  }

  /** Puts the trophy on one side of the shelf, and the ornaments on the other. */
  setSide(isLeft: boolean): void {
    const side = isLeft ? -1 : 1;
    const stand = this.getNodeWithName('stand');
    if (stand) stand.x = side * TROPHY_OFFSET_X;
    for (const name of ['ornament1', 'ornament2', 'ornament3'] as const) {
      const ornament = this.getNodeWithName(name);
      if (ornament) ornament.x = -side * TROPHY_OFFSET_X;
    }
  }

  /** Shows the shelf without its trophy. */
  upTage(cupId: string, ornament: number): void {
    this.cupId = cupId;
    this.setNodeActive('icon_trophy', false);
    this.showOrnament(ornament);
  }

  /** Shows the base of the cup's trophy. */
  showDiZuo(cupId: string): void {
    this.getComponentWithName('icon_trophy_base', Sprite)?.setFrameByName(`icon_trophy_${cupId}`);
  }

  /** Shows the shelf with the trophy of this cup, or with a placeholder if `cupId` is ''. */
  upDate(cupId: string, ornament: number, animated = false): void {
    this.cupId = cupId;
    this.showOrnament(ornament);
    this.setNodeActive('icon_trophy', !cupId);
    if (!cupId) return;
    this.showDiZuo(cupId);
    void this.showFigure(cupId, animated);
  }

  getCupPoint(): Point | undefined {
    return this.getNodeWithName('trophy_spine')?.worldPosition;
  }

  private showOrnament(ornament: number): void {
    if (ornament) this.setNodeActive(`ornament${ornament}` as 'ornament1', true);
  }

  private async showFigure(cupId: string, animated: boolean): Promise<void> {
    const trophy = this.getComponentWithName('trophy_spine', Skeleton);
    if (!(await showTrophy(trophy, cupId)) || !trophy) return;
    this.loadedTrophy = cupId;
    if (animated) await trophy.play('an3');
    if (!trophy.isValid) return;
    trophy.setAnimation('an2', true);
    if (animated) startGuide('checkThemeGuide');
  }
}

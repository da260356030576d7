import type { Node } from '../../../engine/Node.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import type { TownData } from '../service/TownData.ts';
import { MapView, mapView } from '../views/MapView.ts';
import { OwnTown } from './OwnTown.ts';
import { ownLayout } from './ownLayout.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiCityMain: UiCityMain;
  }
}

/**
 * Offset of the town's street from the screen's center. It keeps the street clear of the wide list on the left, and
 * leaves room for high roofs.
 */
const [OFFSET_X, OFFSET_Y] = [42, -104];

/** The player's own town on the map, together with its earlier streets. */
@window('ui_town://UiCityMain', ownLayout(mapView()))
export class UiCityMain extends OwnTown {
  override init(node: Node): void {
    super.init(node);
    this.showToggle.changed.on((isChecked) => this.view.showLastHouse(isChecked));
  }

  protected override get view(): MapView {
    return this.buildNode.ensureComponent(MapView);
  }

  override async initScene(town: TownData): Promise<void> {
    await super.initScene(town);
    this.view.toCityCenter(town.city_grade, OFFSET_X, OFFSET_Y);
    this.past.active = town.city_grade > 1;
  }

  protected override streetName(grade: number): string {
    return `${grade}号街区`;
  }

  protected override openBuildList(): void {
    const animate = true;
    this.view.toCityCenter(this.townID, OFFSET_X, OFFSET_Y, animate);
    super.openBuildList();
  }
}

import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { Building } from '../../../core/wire/hall/town.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTapOutside } from '../../../ui/kit/elements/closeOnTap.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { costOf, Work, workAt } from '../rules/costs.ts';
import { EVENT_TOWN, PanelSlide } from '../rules/kinds.ts';
import type { TownChange } from '../service/TownData.ts';
import { townService } from '../service/townService.ts';
import { ensureHammers } from '../shared/ensureHammers.ts';
import { slidingOf } from '../shared/SlidingForm.ts';
import { buildingCard, showBuilding } from './buildingCard.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTownUp: UiTownUp;
  }
}

const CARD_COUNT = 5;
const SUCCESS_SOUND = 'audio_town://town_sj';

const layout = screen({
  ground: closeOnTapOutside(group({ size: [2600, 1500] }, {})),
  bottom: group(
    { size: [1280, 0], at: [0, -360], edge: { left: 0, right: 0, bottom: 0 } },
    {
      'root@': panel(
        { size: [1220, 360], at: [0, 180] },
        {
          'items@': autoLayout({ layout: { spacingX: 16 } }, {}),
          'btn_close@': closeBtn(),
        },
      ),
    },
  ),
});

/** Lists the buildings of the player's current street, to build, upgrade or repair them. */
@window('ui_town://UiTownUp', layout)
export class UiTownUp extends slidingOf(layout) {
  private buildings: readonly Building[] = [];

  override init(node: Node): void {
    super.init(node);

    for (let index = 0; index < CARD_COUNT; index++) {
      const item = buildNode(buildingCard, `upItem${index}`, this.items);
      // The whole card acts as one button, including the button on it.
      for (const button of item.componentsBelow(Button))
        UIEventListener.Get(button.node).Click(() => void this.openBuild(index));
    }

    UIEventListener.Get(this.btn_close).Click(() => this.closeDlg(), AudioName.btnclose);
  }

  override reload(): void {
    this.showBuildings();
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_MAINUI_CHANGE, PanelSlide.OUT);
  }

  protected override onSlideOut(): void {
    eventMananger.sendEvent(EventName.on_town_event, EVENT_TOWN.TOWN_MAINUI_CHANGE, PanelSlide.IN);
  }

  /** Updates the list when the buildings change, for example because another player has attacked one. */
  @listen_method(EventName.on_town_change)
  townChange({ prop }: TownChange): void {
    if (this.node.active && prop === 'building_info') this.showBuildings();
  }

  private showBuildings(): void {
    const previous = this.buildings;
    this.buildings = hub.townBaseManager.getLocalTownData(globalData.myUid).building_info;

    // A building that has changed is a new object, so all others can stay as they are.
    for (const [index, item] of this.items.children.entries()) {
      const building = this.buildings[index];
      if (!building) item.active = false;
      else if (building !== previous[index]) showBuilding(item, building);
    }
  }

  /** Starts the work that a building needs, if the player has enough hammers and no other work is in progress. */
  private async openBuild(index: number): Promise<void> {
    const manager = hub.townBaseManager;
    const building = this.buildings[index]!;
    const row = D.buildList[building.building_id]!;
    const work = workAt(building, row);
    const isSliding = this.aniIng;
    const isOtherWorkInProgress = manager.isLevelupOrRepair;
    if (work === Work.NONE || isSliding || isOtherWorkInProgress) return;

    this.closeDlg();
    const hasHammers = await ensureHammers(costOf(building, row));
    if (!hasHammers) return;

    // If the request succeeds, the work stays in progress until its result has been shown in the town.
    manager.isLevelupOrRepair = true;
    const response = successOrShowRefusal(await townService.operTown(building.building_id, work));
    if (response) hub.AudioHelper.Self?.playClip(SUCCESS_SOUND);
    else manager.isLevelupOrRepair = false;
  }
}

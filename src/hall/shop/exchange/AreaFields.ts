/*
 * Lets the player pick a province, city and county from drop-down lists, and converts the choice
 * to and from a string of area codes. The choice is the only lasting state: the fields and their
 * options are derived from it and from the areas in hub.mapManager, and `draw` has to follow each
 * change. Tapping a field opens the shared list below it, and picking an area updates the choice
 * and moves on to the next field. The map manager returns no areas until its data has loaded, so
 * `location` should be set after that.
 */
import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group, image, text, withComponent } from '../../../ui/kit/elements/basic.ts';
import { list } from '../../../ui/kit/elements/lists.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { card, rowCard } from '../../../ui/kit/elements/surfaces.ts';
import { type FieldsOf, fieldsOf, type NodeProps } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';
import { inputField } from '../../../ui/kit/skins/parts.ts';
import type { CityInfo } from './MapManager.ts';
import {
  type Choice,
  choiceOf,
  codesOf,
  isComplete,
  placeholderText,
  type Selector,
  selectorsOf,
  withArea,
} from './places.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    AreaFields: AreaFields;
  }
}

const FIELD_SIZE = [180, 58] as const;
/**
 * Measured between centers: fields are 180 wide, which leaves a gap of 10.
 */
const FIELD_DISTANCE = 190;
const PICKER_SIZE = [204, 286] as const;
/** Space between a field and the list of areas below it. */
const PICKER_GAP = 4;

const selector = group(
  { size: FIELD_SIZE },
  {
    plate: image(inputField(false), { size: FIELD_SIZE }),
    'area@Label': text('', { at: [-14, 0], widest: 128 }),
    arrow: image('art://glyph-arrow-down', { at: [68, 0], size: [24, 24], color: INK.second }),
  },
);
const areaRow = rowCard(
  { size: [174, 52] },
  { 'area@Label': text('', { size: [156, 30], fit: 'shrink', fontSize: 22 }) },
);

/**
 * While the list is open, `ground` covers a large area around the fields, and a touch that ends on
 * it closes the list. Rows take 52 plus a gap of 6, so the list's height of 262 shows four rows
 * and part of a fifth.
 */
const fields = group(
  {},
  {
    'selectorRow@': group({}, {}),
    'ground@': group({ size: [2600, 1500], hidden: true }, {}),
    'picker@': card(
      { size: PICKER_SIZE, hidden: true },
      { 'areaList@ListView': list({ at: [-7, 0], size: [174, 262], item: areaRow, gap: 6 }) },
    ),
  },
);

/** Fields for province, city and county; choosing one opens the list for the next. */
@registerClass('AreaFields')
export class AreaFields extends Component {
  /**
   * Holds province, city and county in this order, with null for a level that isn't chosen.
   */
  private choice: Choice = [null, null, null];
  /**
   * Set in `onLoad`. Setting `location` draws the fields, so it must not happen earlier.
   */
  private parts!: FieldsOf<typeof fields>;

  override onLoad(): void {
    this.parts = fieldsOf(this.node, fields);
    listenTouch(this.parts.ground, { end: () => this.closePicker() });
    this.draw();
  }

  /**
   * Without this, a list left open would still be open when the component is enabled again.
   */
  override onDisable(): void {
    this.closePicker();
  }

  /** Area codes, in the format used in a saved address. */
  get location(): string {
    return codesOf(this.choice);
  }

  set location(codes: string) {
    this.choice = choiceOf(hub.mapManager.getProvinces(), codes);
    this.draw();
  }

  get isComplete(): boolean {
    return isComplete(hub.mapManager.getProvinces(), this.choice);
  }

  private get selectors(): Selector[] {
    return selectorsOf(hub.mapManager.getProvinces(), this.choice);
  }

  private draw(): void {
    const { selectors } = this;
    // Positions count only the visible fields before this one, while `index` still names the
    // level. If the second field is hidden, the third moves from x = 380 to 190 but keeps index 2.
    repeat(this.parts.selectorRow, selector, selectors, (node, { isShown }, index) => {
      // Fields that aren't needed take up no space.
      const fieldsBefore = selectors.slice(0, index).filter((field) => field.isShown);
      node.active = isShown;
      node.x = fieldsBefore.length * FIELD_DISTANCE;

      const chosenArea = this.choice[index];
      const { area: label } = fieldsOf(node, selector);
      label.text = chosenArea ? chosenArea.name : placeholderText(index + 1);
      label.color = chosenArea ? INK.main : '#8F6A4C';
      UIEventListener.Get(node).Click(() => this.openPicker(index));
    });
  }

  /** Opens the list of areas below a field. */
  private openPicker(index: number): void {
    const { ground, picker, areaList, selectorRow } = this.parts;
    const areas = this.selectors[index]!.options;
    const hasAreas = areas.length > 0;
    // A field without options opens nothing, and a list that was open for another field is hidden.
    ground.active = hasAreas;
    picker.active = hasAreas;

    // Positions are those of the centers, and the fields are at y = 0.
    const fieldX = selectorRow.children[index]!.x;
    const [, fieldHeight] = FIELD_SIZE;
    const [, pickerHeight] = PICKER_SIZE;
    // The list's center is at y = -29 - 4 - 143 = -176, which puts its upper edge at -33, just
    // below the field's lower edge at -29.
    picker.setPosition(fieldX, -fieldHeight / 2 - PICKER_GAP - pickerHeight / 2);
    areaList.clear();
    areaList.show('areas', areas, (node, area) => {
      fieldsOf(node, areaRow).area.text = area.name;
      UIEventListener.Get(node).Click(() => this.choose(area));
    });
  }

  private choose(area: CityInfo): void {
    this.choice = withArea(this.choice, area);
    this.draw();

    // Levels count from 1, so an area's level is the index of the field below it.
    const nextIndex = this.selectors.findIndex(({ isShown }, index) => isShown && index >= area.level);
    // The search skips hidden fields: after a province (level 1), it finds index 1, or index 2 if
    // the city field isn't shown. After a county (level 3) no field is left, so the list closes.
    if (nextIndex < 0) this.closePicker();
    else this.openPicker(nextIndex);
  }

  private closePicker(): void {
    this.parts.ground.active = this.parts.picker.active = false;
  }
}

/** `place` is the center of the first field. */
export const areaFieldsAt = (place: NodeProps) => withComponent({ ...fields, place }, 'AreaFields', AreaFields);

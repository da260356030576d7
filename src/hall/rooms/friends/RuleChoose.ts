import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, heading } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { scroll } from '../../../ui/kit/elements/lists.ts';
import { Stepper, stepper } from '../../../ui/kit/elements/stepper.ts';
import { make } from '../../../ui/kit/layout.ts';
import { type CreateData, defaultsOf, PANELS, type RuleGroup, type SharedNumber } from './panels.ts';
import { optionsOf, type RuleOption } from './ruleOptions.ts';

const LINE = 62;
/** So many lines are seen without scrolling. */
const VIEW = [804, 5 * LINE] as const;
const LEFT = -388;
const COUNT = [220, 50] as const;
const WORDS = { font: 'text', weight: 500, size: 22, spacing: 0 } as const;
/** Room for the options of a group, for one of them at most, for its box, and between two. */
const ROOM = { all: 714, one: 176, box: 54, between: 10 };

const LOCKED = 110;
/** Beside the first group, which is short. */
const HELP = { at: [352, 0], size: [50, 50] } as const;

/** What a toggle on the panel does. */
interface Option extends Omit<RuleOption, 'words'> {
  toggle: Toggle;
  /** Seen only while it is on. */
  detail?: Node;
}

/** What can be chosen for the rooms of one game. */
export class RuleChoose {
  readonly node: Node;
  feeRule: unknown[] = [];
  /** A copy: what fails to become a room changes nothing that is kept. */
  readonly createData: CreateData;
  private readonly options: Option[] = [];
  private readonly groups: { box: Node; rules: RuleGroup }[] = [];
  private readonly content: Node;

  constructor(
    parent: Node,
    readonly gameId: number,
    before?: CreateData | null,
  ) {
    const first = defaultsOf(gameId);
    const isFit = before?.game_id === gameId && before.rule?.length === first.rule.length;
    this.createData = isFit ? { ...first, ...settingsOf(before) } : first;
    this.node = make(scroll({ at: [0, 20], size: VIEW, flow: 0 }, {}), `RuleChoose${gameId}`, parent);
    this.content = this.node.need(ScrollView).content!;
    for (const rules of PANELS[gameId]!.groups) this.addGroup(rules);
    if (PANELS[gameId]!.isExplained) this.addHelp();
    this.initDefultShow();
    void hub.stateRoomService.getStateRoom({ gameId }).then((reply) => {
      this.feeRule = reply?.conf_list ?? [];
    });
  }

  /** Shows the data on the toggles. */
  initDefultShow(): void {
    for (const { toggle, isOn } of this.options) toggle.setSilently(isOn(this.createData));
    this.lock();
  }

  /** A flag takes others with it when it goes on or off; a preset replaces everything, also when it is tapped again. */
  private follow({ toggle, flag = -1, preset }: Option): void {
    if (preset) {
      this.createData.rule = [...preset];
      this.initDefultShow();
      return;
    }
    const { needs = {}, apart = [] } = PANELS[this.gameId]!;
    const isOn = toggle.isChecked;
    for (const other of this.options) {
      if (other.toggle === toggle || other.flag === undefined) continue;
      if (isOn && needs[flag] === other.flag) other.toggle.setSilently(true);
      const isLost = isOn ? apart.includes(flag) && apart.includes(other.flag) : needs[other.flag] === flag;
      if (isLost) other.toggle.setSilently(false);
    }
    this.lock();
  }

  /** What doesn't go with the choice goes off, and can't be chosen. */
  private lock(): void {
    const data = this.read();
    for (const { box, rules } of this.groups) if ('when' in rules) box.active = rules.when!(data.rule);
    for (const { detail, toggle } of this.options) if (detail) detail.active = toggle.isChecked;
    const locked = PANELS[this.gameId]!.locks?.(data);
    if (!locked) return;
    for (const { toggle, flag = -1 } of this.options) {
      const isLocked = locked.includes(flag);
      if (isLocked) toggle.setSilently(false);
      toggle.interactable = !isLocked;
      toggle.node.opacity = isLocked ? LOCKED : 255;
    }
  }

  /** The data as the toggles have it now. It is kept, too. */
  getBfRule(): CreateData {
    const data = this.read();
    Object.assign(this.createData, settingsOf(data));
    return data;
  }

  private read(): CreateData {
    const data = { ...this.createData, rule: [...this.createData.rule] };
    for (const { toggle, write } of this.options) write(data, toggle.isChecked);
    return data;
  }

  private addGroup(rules: RuleGroup): void {
    const options = optionsOf(this.gameId, rules);
    if (!options.length) return;
    const lines = linesOf(options.map(({ words }) => ROOM.box + textWidth(words, WORDS))).map(placesOf);
    const box = make(group({ size: [VIEW[0], lines.length * LINE] }, {}), 'options', this.content);
    const top = ((lines.length - 1) * LINE) / 2;
    if (rules.title !== this.groups.at(-1)?.rules.title)
      make(heading(rules.title, { at: [LEFT, top], anchor: [0, 0.5], fontSize: 24 }), 'title', box);
    this.groups.push({ box, rules });
    const places = lines.flatMap((line, n) => line.slice(0, -1).map((x) => [x, top - n * LINE] as const));
    const isChoice = !('flags' in rules);
    const first = defaultsOf(this.gameId);
    const mayBeNone = !options.some(({ isOn }) => isOn(first));
    for (const [at, { words, ...option }] of options.entries()) {
      const look = { at: places[at]!, round: isChoice && !mayBeNone };
      const toggle = make(labelledCheck(words, look), words, box).need(Toggle);
      const added = { toggle, ...option };
      toggle.changed.on(() => this.follow(added));
      this.options.push(added);
    }
    if (isChoice) box.addComponent(ToggleContainer, { allowNone: mayBeNone || 'presets' in rules });
    if ('free' in rules) this.addCount(rules, box, lines[0]!.at(-1)! + COUNT[0] / 2);
  }

  /** What the choices mean stands in the rules of the game. */
  private addHelp(): void {
    const button = make(roundBtn('art://glyph-help', HELP), 'help_btn', this.groups[0]!.box);
    UIEventListener.Get(button).Click(() => void showForm('UiHallRule', this.gameId, 0));
  }

  /** The number that is the same for all. */
  private addCount({ at, free, most }: SharedNumber, box: Node, x: number): void {
    const { toggle } = this.options.at(-1)!;
    const count = make(stepper({ at: [x, 0], size: COUNT, least: 0, most }), 'count', box).need(Stepper);
    this.options.push({
      toggle,
      detail: count.node,
      isOn: ({ rule }) => {
        if (rule[at] !== free) count.value = rule[at]!;
        return rule[at] !== free;
      },
      write: ({ rule }, on) => {
        if (on) rule[at] = count.value;
      },
    });
  }
}

/** As few lines of equal length as have room for all. */
function linesOf(widths: readonly number[], count = 1): (readonly number[])[] {
  const length = Math.ceil(widths.length / count);
  const lines = Array.from({ length: count }, (_, n) => widths.slice(n * length, (n + 1) * length));
  const hasRoom = lines.every((line) => line.reduce((sum, width) => sum + width, 0) <= ROOM.all);
  return hasRoom || length === 1 ? lines : linesOf(widths, count + 1);
}

/** In columns, where all have room in one; else each as wide as it is. The last place is where they end. */
function placesOf(widths: readonly number[]): number[] {
  const column = Math.min(ROOM.one, ROOM.all / widths.length);
  const isWide = widths.some((width) => width + ROOM.between > column);
  const all = widths.reduce((sum, width) => sum + width, 0);
  const gap = Math.min(2 * ROOM.between, (ROOM.all - all) / (widths.length - 1));
  const places = [LEFT + 96];
  for (const width of widths) places.push(places.at(-1)! + (isWide ? width + gap : column));
  return places;
}

const settingsOf = ({ user_num, ju_shu, rule }: CreateData) => ({ user_num, ju_shu, rule: [...rule] });

import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { choiceTxt } from '../../../services/friends/ruleTexts.ts';
import { group, heading } from '../../../ui/kit/elements/basic.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { Stepper, stepper } from '../../../ui/kit/elements/stepper.ts';
import { make } from '../../../ui/kit/layout.ts';
import { type CreateData, defaultsOf, PANELS, type RuleGroup, type SharedNumber } from './panels.ts';

const LINE = 62;
const LEFT = -388;
const COUNT = [220, 50] as const;
const WORDS = { font: 'text', weight: 500, size: 22, spacing: 0 } as const;
/** Room for the options of a group, for one of them at most, for its box, and between two. */
const ROOM = { all: 714, one: 176, box: 54, between: 10 };

const LOCKED = 110;

/** Something to tick, and what it does to the room. */
interface Option {
  toggle: Toggle;
  /** Its place in the rule, where it is on or off. */
  flag?: number;
  isOn(data: CreateData): boolean;
  write(data: CreateData, on: boolean): void;
}

/** What can be chosen for the rooms of one game. */
export class RuleChoose {
  readonly node: Node;
  feeRule: unknown[] = [];
  /** A copy: what fails to become a room changes nothing that is kept. */
  readonly createData: CreateData;
  private readonly options: Option[] = [];
  private readonly groups: { box: Node; rules: RuleGroup }[] = [];

  constructor(
    parent: Node,
    readonly gameId: number,
    before?: CreateData | null,
  ) {
    const first = defaultsOf(gameId);
    const isFit = before?.game_id === gameId && before.rule?.length === first.rule.length;
    this.createData = isFit ? { ...first, ...settingsOf(before) } : first;
    this.node = make(group({}, {}), `RuleChoose${gameId}`, parent);
    for (const [line, rules] of PANELS[gameId]!.groups.entries()) this.addGroup(rules, 144 - line * LINE);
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

  /** A flag takes others with it when it goes on or off. */
  private follow({ toggle, flag = -1 }: Option): void {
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
    const data = this.getBfRule();
    for (const { box, rules } of this.groups) if ('when' in rules) box.active = rules.when!(data.rule);
    const locked = PANELS[this.gameId]!.locks?.(data);
    if (!locked) return;
    for (const { toggle, flag = -1 } of this.options) {
      const isLocked = locked.includes(flag);
      if (isLocked) toggle.setSilently(false);
      toggle.interactable = !isLocked;
      toggle.node.opacity = isLocked ? LOCKED : 255;
    }
  }

  /** The data as the toggles have it now. */
  getBfRule(): CreateData {
    for (const { toggle, write } of this.options) write(this.createData, toggle.isChecked);
    return { ...this.createData, rule: [...this.createData.rule] };
  }

  private addGroup(rules: RuleGroup, y: number): void {
    const box = make(group({}, {}), 'options', this.node);
    this.groups.push({ box, rules });
    make(heading(rules.title, { at: [LEFT, y], anchor: [0, 0.5], fontSize: 24 }), 'title', box);
    const options = optionsOf(this.gameId, rules);
    const places = placesOf(options.map(({ words }) => ROOM.box + textWidth(words, WORDS)));
    const round = !('flags' in rules);
    for (const [at, { words, ...option }] of options.entries()) {
      const toggle = make(labelledCheck(words, { at: [places[at]!, y], round }), words, box).need(Toggle);
      const added = { toggle, ...option };
      toggle.changed.on(() => this.follow(added));
      this.options.push(added);
    }
    if (round) box.addComponent(ToggleContainer);
    if ('free' in rules) this.addCount(rules, [places.at(-1)! + COUNT[0] / 2, y]);
  }

  /** The number that is the same for all; who changes it wants it. */
  private addCount({ at, free, most }: SharedNumber, place: readonly [number, number]): void {
    const { toggle } = this.options.at(-1)!;
    const count = make(stepper({ at: place, size: COUNT, least: 0, most }), 'count', this.node).need(Stepper);
    count.changed.on(() => {
      toggle.isChecked = true;
    });
    this.options.push({
      toggle,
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

function optionsOf(game: number, rules: RuleGroup): (Omit<Option, 'toggle'> & { words: string })[] {
  if ('flags' in rules) {
    return rules.flags.map((at) => ({
      words: choiceTxt(game, at, 1) ?? '',
      flag: at,
      isOn: ({ rule }) => rule[at] === 1,
      write: ({ rule }, on) => {
        rule[at] = Number(on);
      },
    }));
  }
  if ('free' in rules) {
    const { at, free } = rules;
    const isFree = ({ rule }: CreateData) => rule[at] === free;
    const write = ({ rule }: CreateData, on: boolean) => {
      if (on) rule[at] = free;
    };
    // What the second one means, its number says.
    return [
      { words: choiceTxt(game, at, free) ?? '', isOn: isFree, write },
      { words: '固定', isOn: (data) => !isFree(data), write: () => {} },
    ];
  }
  return rules.values.map((value) => {
    if ('field' in rules) {
      const { field, unit } = rules;
      return {
        words: `${value}${unit}`,
        isOn: (data) => data[field] === value,
        write: (data, on) => {
          if (on) data[field] = value;
        },
      };
    }
    const { at, values, when, last = '' } = rules;
    return {
      words: choiceTxt(game, at, value) ?? last,
      isOn: ({ rule }) => rule[at] === value,
      write: ({ rule }, on) => {
        if (when?.(rule) === false) rule[at] = values.at(-1)!;
        else if (on) rule[at] = value;
      },
    };
  });
}

const settingsOf = ({ user_num, ju_shu, rule }: CreateData) => ({ user_num, ju_shu, rule: [...rule] });

import { sum } from '../../../core/tools/sum.ts';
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
import { buildNode } from '../../../ui/kit/layout.ts';
import { type CreateData, defaultSettings, RULE_PANELS, type RuleGroup, type SharedNumber } from './panels.ts';
import { optionsOf, type RuleOption } from './ruleOptions.ts';

const LINE_HEIGHT = 62;
/** Size of the visible part of the options: five lines fit without scrolling. */
const VIEW_SIZE = [804, 5 * LINE_HEIGHT] as const;
const LEFT_EDGE = -388;
/** Where the first option of a line begins, to the right of the title. */
const FIRST_OPTION_X = LEFT_EDGE + 96;
const STEPPER_SIZE = [220, 50] as const;
const TEXT_STYLE = { font: 'text', weight: 500, size: 22, spacing: 0 } as const;
/** Maximum width of all options in a group and of a single column, width of a checkbox, and gap between two options. */
const WIDTHS = { all: 714, one: 176, box: 54, between: 10 };

const LOCKED_OPACITY = 110;
/** The help button is placed next to the first group of options, which is short. */
const HELP_BUTTON = { at: [352, 0], size: [50, 50] } as const;

/** A toggle on the panel, and what it does. */
interface Option extends Omit<RuleOption, 'words'> {
  toggle: Toggle;
  /** Input next to the option, which is only visible while the toggle is on. */
  detail?: Node;
  /** Shows the value from these settings in the input `detail`. */
  showDetail?(data: CreateData): void;
}

/** Panel with the options for friend rooms of one game. */
export class RuleChoose {
  readonly node: Node;
  feeRule: unknown[] = [];
  /** A copy, so that a room that isn't created doesn't change the saved settings. */
  readonly createData: CreateData;
  private readonly options: Option[] = [];
  private readonly groups: { box: Node; rules: RuleGroup }[] = [];
  private readonly content: Node;

  constructor(
    parent: Node,
    readonly gameId: number,
    lastSettings?: CreateData | null,
  ) {
    // The settings of the last room are only used if they are for the same game, with the same number of rules.
    const defaults = defaultSettings(gameId);
    const isUsable = lastSettings?.game_id === gameId && lastSettings.rule?.length === defaults.rule.length;
    this.createData = isUsable ? { ...defaults, ...settingsOf(lastSettings) } : defaults;

    this.node = buildNode(scroll({ at: [0, 20], size: VIEW_SIZE, flow: 0 }, {}), `RuleChoose${gameId}`, parent);
    this.content = this.node.ensureComponent(ScrollView).content!;
    const { groups, isExplained } = RULE_PANELS[gameId]!;
    for (const rules of groups) this.addGroup(rules);
    if (isExplained) this.addHelp();
    this.initDefultShow();

    void hub.stateRoomService.getStateRoom({ gameId }).then((response) => {
      this.feeRule = response?.conf_list ?? [];
    });
  }

  /** Sets the toggles to match `createData`. */
  initDefultShow(): void {
    for (const { toggle, isOn, showDetail } of this.options) {
      showDetail?.(this.createData);
      toggle.setSilently(isOn(this.createData));
    }
    this.updateDependentOptions();
  }

  /**
   * Updates the other options after a tap. Some options switch others on or off. An option with a preset replaces all
   * rules, even if it was selected already.
   */
  private applyTap({ toggle, flag = -1, preset }: Option): void {
    if (preset) {
      this.createData.rule = [...preset];
      this.initDefultShow();
      return;
    }

    const { needs: requiredFlags = {}, apart: exclusiveFlags = [] } = RULE_PANELS[this.gameId]!;
    const isOn = toggle.isChecked;
    for (const other of this.options) {
      if (other.toggle === toggle || other.flag === undefined) continue;

      if (isOn) {
        const isRequired = requiredFlags[flag] === other.flag;
        if (isRequired) other.toggle.setSilently(true);
        const isExcluded = exclusiveFlags.includes(flag) && exclusiveFlags.includes(other.flag);
        if (isExcluded) other.toggle.setSilently(false);
      } else {
        const requiresTappedOption = requiredFlags[other.flag] === flag;
        if (requiresTappedOption) other.toggle.setSilently(false);
      }
    }

    this.updateDependentOptions();
  }

  /** Hides groups and inputs that don't apply to the selection, and disables options that can't be combined with it. */
  private updateDependentOptions(): void {
    const data = this.readSettings();

    for (const { box: groupNode, rules } of this.groups) {
      if ('when' in rules) groupNode.active = rules.when!(data.rule);
    }

    for (const { detail, toggle } of this.options) {
      if (detail) detail.active = toggle.isChecked;
    }

    const lockedFlags = RULE_PANELS[this.gameId]!.locks?.(data);
    if (lockedFlags) this.lockFlags(lockedFlags);
  }

  /** Switches the options with these flags off and disables them. All other options are enabled. */
  private lockFlags(lockedFlags: readonly number[]): void {
    for (const { toggle, flag = -1 } of this.options) {
      const isLocked = lockedFlags.includes(flag);
      if (isLocked) toggle.setSilently(false);
      toggle.interactable = !isLocked;
      toggle.node.opacity = isLocked ? LOCKED_OPACITY : 255;
    }
  }

  /** Returns the settings selected on the panel, and stores them in `createData`. */
  getBfRule(): CreateData {
    const data = this.readSettings();
    Object.assign(this.createData, settingsOf(data));
    return data;
  }

  /** Returns the settings selected on the panel, without storing them. */
  private readSettings(): CreateData {
    const data = { ...this.createData, rule: [...this.createData.rule] };
    for (const { toggle, write } of this.options) write(data, toggle.isChecked);
    return data;
  }

  /** Adds a group of options, with its title to the left of the first line. */
  private addGroup(rules: RuleGroup): void {
    const options = optionsOf(this.gameId, rules);
    if (!options.length) return;

    const optionWidths = options.map(({ words }) => WIDTHS.box + textWidth(words, TEXT_STYLE));
    const lines = splitIntoLines(optionWidths).map(arrangeLine);
    // Vertical positions are measured from the middle of the group.
    const firstLineY = ((lines.length - 1) * LINE_HEIGHT) / 2;
    const groupNode = buildNode(
      group({ size: [VIEW_SIZE[0], lines.length * LINE_HEIGHT] }, {}),
      'options',
      this.content,
    );

    const hasNewTitle = rules.title !== this.groups.at(-1)?.rules.title;
    if (hasNewTitle) {
      const title = heading(rules.title, { at: [LEFT_EDGE, firstLineY], anchor: [0, 0.5], fontSize: 24 });
      buildNode(title, 'title', groupNode);
    }
    this.groups.push({ box: groupNode, rules });

    const positions = lines.flatMap(({ optionXs }, lineIndex) => {
      const y = firstLineY - lineIndex * LINE_HEIGHT;
      return optionXs.map((x) => [x, y] as const);
    });
    this.addOptions(groupNode, rules, options, positions);

    const isSharedNumber = 'free' in rules;
    if (isSharedNumber) this.addCount(rules, groupNode, lines[0]!.end + STEPPER_SIZE[0] / 2);
  }

  /** Adds the checkboxes of a group. If the group is a choice, at most one of them can be on. */
  private addOptions(
    groupNode: Node,
    rules: RuleGroup,
    options: readonly RuleOption[],
    positions: readonly (readonly [x: number, y: number])[],
  ): void {
    const isChoice = !('flags' in rules);
    // If no option is on by default, the player may also switch all of them off again.
    const defaults = defaultSettings(this.gameId);
    const isOptional = !options.some(({ isOn }) => isOn(defaults));

    for (const [index, option] of options.entries()) {
      const check = labelledCheck(option.words, { at: positions[index]!, round: isChoice && !isOptional });
      this.addOption(option, buildNode(check, option.words, groupNode));
    }

    if (isChoice) {
      // A tap on the selected preset has to be reported, too, because it restores the preset.
      const reportsEveryTap = 'presets' in rules;
      groupNode.addComponent(ToggleContainer, { allowsNone: isOptional || reportsEveryTap });
    }
  }

  private addOption({ words: _words, ...effects }: RuleOption, checkNode: Node): void {
    const option = { toggle: checkNode.ensureComponent(Toggle), ...effects };
    option.toggle.changed.on(() => this.applyTap(option));
    this.options.push(option);
  }

  /** Adds a button that opens the game's rules, which explain what the options mean. */
  private addHelp(): void {
    const button = buildNode(roundBtn('art://glyph-help', HELP_BUTTON), 'help_btn', this.groups[0]!.box);
    UIEventListener.Get(button).Click(() => void showForm('UiHallRule', this.gameId, 0));
  }

  /**
   * Adds an input for the number, such as an extra stake, that applies to all players. It belongs to the option that
   * was added last, and is only used while that option is on.
   */
  private addCount({ at: ruleIndex, free: freeChoice, most }: SharedNumber, groupNode: Node, x: number): void {
    const { toggle } = this.options.at(-1)!;
    const countInput = stepper({ at: [x, 0], size: STEPPER_SIZE, least: 0, most });
    const count = buildNode(countInput, 'count', groupNode).ensureComponent(Stepper);

    this.options.push({
      toggle,
      detail: count.node,
      showDetail: ({ rule }) => {
        if (rule[ruleIndex] !== freeChoice) count.value = rule[ruleIndex]!;
      },
      isOn: ({ rule }) => rule[ruleIndex] !== freeChoice,
      write: ({ rule }, on) => {
        if (on) rule[ruleIndex] = count.value;
      },
    });
  }
}

/**
 * Distributes the options over as few lines as possible. All lines have the same number of options, except that the
 * last one may have fewer.
 */
function splitIntoLines(widths: readonly number[]): (readonly number[])[] {
  for (let lineCount = 1; ; lineCount++) {
    const lineLength = Math.ceil(widths.length / lineCount);
    const lines = Array.from({ length: lineCount }, (_, line) =>
      widths.slice(line * lineLength, (line + 1) * lineLength),
    );

    const fits = lines.every((line) => sum(line) <= WIDTHS.all);
    if (fits || lineLength === 1) return lines;
  }
}

/**
 * Returns where each option begins, and where the line ends. Options are placed in columns if all of them fit,
 * otherwise by their own width.
 */
function arrangeLine(widths: readonly number[]): { optionXs: number[]; end: number } {
  const columnWidth = Math.min(WIDTHS.one, WIDTHS.all / widths.length);
  const fitsIntoColumns = widths.every((width) => width + WIDTHS.between <= columnWidth);

  // Without columns, the options share the remaining width of the line.
  const remainingWidth = WIDTHS.all - sum(widths);
  const gap = Math.min(2 * WIDTHS.between, remainingWidth / (widths.length - 1));

  const optionXs: number[] = [];
  let x = FIRST_OPTION_X;
  for (const width of widths) {
    optionXs.push(x);
    x += fitsIntoColumns ? columnWidth : width + gap;
  }

  return { optionXs, end: x };
}

const settingsOf = ({ user_num, ju_shu, rule }: CreateData) => ({ user_num, ju_shu, rule: [...rule] });

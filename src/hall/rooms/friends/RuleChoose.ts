import { sum } from '../../../core/tools/sum.ts';
import type { Node } from '../../../engine/Node.ts';
import { textWidth } from '../../../engine/text/measure.ts';
import { ScrollView } from '../../../engine/widgets/ScrollView.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { ToggleContainer } from '../../../engine/widgets/ToggleContainer.ts';
import { hub } from '../../../hub.ts';
import { positionOf } from '../../../services/rooms/roomOptions.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { group, heading } from '../../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../../ui/kit/elements/buttons.ts';
import { labelledCheck } from '../../../ui/kit/elements/labelledCheck.ts';
import { scroll } from '../../../ui/kit/elements/scroll.ts';
import { Stepper, stepper } from '../../../ui/kit/elements/stepper.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { type CreateData, defaultSettings, RULE_PANELS, type RuleGroup, type SharedNumber } from './panels.ts';
import { isOffered, optionsIn, type RuleOption } from './ruleOptions.ts';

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
  private applyTap({ toggle, flag = '', preset }: Option): void {
    if (preset) {
      this.createData.rule = [...preset];
      this.initDefultShow();
      return;
    }

    // `requiredFlags` maps an option to the one that it requires. Of `exclusiveFlags`, at most one can be on.
    const { needs: requiredFlags = {}, apart: exclusiveFlags = [] } = RULE_PANELS[this.gameId]!;
    const isSwitchedOn = toggle.isChecked;
    for (const { toggle: otherToggle, flag: otherFlag } of this.options) {
      if (otherToggle === toggle || otherFlag === undefined) continue;

      const isRequired = isSwitchedOn && requiredFlags[flag] === otherFlag;
      const isExcluded = isSwitchedOn && exclusiveFlags.includes(flag) && exclusiveFlags.includes(otherFlag);
      const lacksRequirement = !isSwitchedOn && requiredFlags[otherFlag] === flag;

      if (isRequired) otherToggle.setSilently(true);
      if (isExcluded || lacksRequirement) otherToggle.setSilently(false);
    }

    this.updateDependentOptions();
  }

  /** Hides groups and inputs that don't apply to the selection, and disables options that can't be combined with it. */
  private updateDependentOptions(): void {
    const data = this.readSettings();

    for (const { box: groupNode, rules } of this.groups) {
      if ('when' in rules) groupNode.active = isOffered(this.gameId, rules, data.rule);
    }

    for (const { detail, toggle } of this.options) {
      if (detail) detail.active = toggle.isChecked;
    }

    const isOn = (option: string) => data.rule[positionOf(this.gameId, option)] === 1;
    const lockedFlags = RULE_PANELS[this.gameId]!.locks?.(data.user_num, isOn);
    if (lockedFlags) this.lockFlags(lockedFlags);
  }

  /** Switches the options with these flags off and disables them. All other options are enabled. */
  private lockFlags(lockedFlags: readonly string[]): void {
    for (const { toggle, flag = '' } of this.options) {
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
    const options = optionsIn(this.gameId, rules);
    if (!options.length) return;

    // Distribute the options over lines. Vertical positions are measured from the middle of the group.
    const optionWidths = options.map(({ words }) => WIDTHS.box + textWidth(words, TEXT_STYLE));
    const lines = splitIntoLines(optionWidths).map(arrangeLine);
    const firstLineY = ((lines.length - 1) * LINE_HEIGHT) / 2;
    const positions = lines.flatMap(({ optionXs }, lineIndex) => {
      const y = firstLineY - lineIndex * LINE_HEIGHT;
      return optionXs.map((x) => [x, y] as const);
    });

    const groupSize = [VIEW_SIZE[0], lines.length * LINE_HEIGHT] as const;
    const groupNode = buildNode(group({ size: groupSize }, {}), 'options', this.content);

    // Several groups in a row can have the same title, which is then only shown once.
    const hasNewTitle = rules.title !== this.groups.at(-1)?.rules.title;
    if (hasNewTitle) {
      const title = heading(rules.title, { at: [LEFT_EDGE, firstLineY], anchor: [0, 0.5], fontSize: 24 });
      buildNode(title, 'title', groupNode);
    }

    this.groups.push({ box: groupNode, rules });
    this.addOptions(groupNode, rules, options, positions);

    const hasNumberInput = 'free' in rules;
    if (hasNumberInput) this.addCount(rules, groupNode, lines[0]!.end + STEPPER_SIZE[0] / 2);
  }

  /**
   * Adds the checkboxes of a group. Some groups consist of independent flags, which can all be on. All others are a
   * choice, in which at most one option can be on.
   */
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

    if (!isChoice) return;
    // A tap on the selected preset has to be reported, too, because it restores the preset.
    const reportsEveryTap = 'presets' in rules;
    groupNode.addComponent(ToggleContainer, { allowsNone: isOptional || reportsEveryTap });
  }

  private addOption({ words: _words, ...effects }: RuleOption, checkNode: Node): void {
    const option = { toggle: checkNode.ensureComponent(Toggle), ...effects };
    option.toggle.changed.on(() => this.applyTap(option));
    this.options.push(option);
  }

  /** Adds a button that opens the game's rules, which explain what the options mean. */
  private addHelp(): void {
    const button = buildNode(roundBtn('art://glyph-help', HELP_BUTTON), 'help_btn', this.groups[0]!.box);
    UIEventListener.Get(button).Click(() => showForm('UiHallRule', this.gameId, 0));
  }

  /**
   * Adds an input for the number, such as an extra stake, that applies to all players. The rule contains this number
   * or, if each player chooses their own, the value `freeChoice`.
   */
  private addCount({ option, free: freeChoice, most }: SharedNumber, groupNode: Node, x: number): void {
    const ruleIndex = positionOf(this.gameId, option);
    const numberInput = stepper({ at: [x, 0], size: STEPPER_SIZE, least: 0, most });
    const input = buildNode(numberInput, 'count', groupNode).ensureComponent(Stepper);
    const hasSharedNumber = ({ rule }: CreateData) => rule[ruleIndex] !== freeChoice;

    // The input has no toggle of its own. It is only used while the option that was added last is on.
    const { toggle } = this.options.at(-1)!;
    this.options.push({
      toggle,
      detail: input.node,
      showDetail: (data) => {
        if (hasSharedNumber(data)) input.value = data.rule[ruleIndex]!;
      },
      isOn: hasSharedNumber,
      write: ({ rule }, on) => {
        if (on) rule[ruleIndex] = input.value;
      },
    });
  }
}

/**
 * Distributes the options over as few lines as possible. All lines have the same number of options, except that the
 * last one may have fewer.
 */
function splitIntoLines(widths: readonly number[]): (readonly number[])[] {
  for (let lineCount = 1; lineCount < widths.length; lineCount++) {
    const lineLength = Math.ceil(widths.length / lineCount);
    const lines = Array.from({ length: lineCount }, (_, line) =>
      widths.slice(line * lineLength, (line + 1) * lineLength),
    );

    const fits = lines.every((line) => sum(line) <= WIDTHS.all);
    if (fits) return lines;
  }

  // Each option gets a line of its own.
  return widths.map((width) => [width]);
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

import { choiceTxt } from '../../../services/friends/ruleTexts.ts';
import { type GameWithOptions, positionOf, ruleWith } from '../../../services/rooms/roomOptions.ts';
import {
  type Choice,
  type Count,
  type CreateData,
  defaultSettings,
  type Flags,
  type RuleGroup,
  type SharedNumber,
} from './panels.ts';

/** An option with a checkbox, and its effect on the room's settings. */
export interface RuleOption {
  words: string;
  /** Name of the option in `rule`. Missing if the option is one of several values to choose from. */
  flag?: string;
  /** If given, selecting the option replaces the whole `rule` with this one. */
  preset?: readonly number[];
  isOn(data: CreateData): boolean;
  write(data: CreateData, on: boolean): void;
}

/** Returns the options of a group for a game. Options without a text are left out. */
export function optionsIn(game: number, rules: RuleGroup): RuleOption[] {
  return allOptions(game, rules).filter(({ words }) => words);
}

function allOptions(game: number, rules: RuleGroup): RuleOption[] {
  if ('field' in rules) return countOptions(rules);
  if ('flags' in rules) return flagOptions(game, rules);
  return 'free' in rules ? sharedNumberOptions(game, rules) : choiceOptions(game, rules);
}

function countOptions({ values, field, unit }: Count): RuleOption[] {
  return values.map((value) => ({
    words: `${value}${unit}`,
    isOn: (data) => data[field] === value,
    write: (data, on) => {
      if (on) data[field] = value;
    },
  }));
}

/**
 * Returns an option for each value of a choice. Some choices are only offered together with certain other rules. While
 * such a choice isn't offered, its last value applies.
 */
function choiceOptions(game: number, choice: Choice): RuleOption[] {
  const { option, values, last: lastText = '', presets } = choice;
  const ruleIndex = positionOf(game, option);
  const texts = values.map((value) => choiceTxt(game, ruleIndex, value));
  if (!texts.some(Boolean)) return [];

  const { rule: defaults } = defaultSettings(game);
  const lastValue = values.at(-1)!;

  return values.map((value, index) => ({
    words: texts[index] || (value === lastValue ? lastText : ''),
    preset: presets && ruleWith(game as GameWithOptions, { ...presets[index], [option]: value }),
    isOn: ({ rule }) => {
      const currentValue = isOffered(game, choice, rule) ? rule[ruleIndex] : lastValue;
      return currentValue === value;
    },
    write: ({ rule }, on) => {
      if (!isOffered(game, choice, rule)) {
        rule[ruleIndex] = lastValue;
      } else if (on) {
        rule[ruleIndex] = value;
      } else if (rule[ruleIndex] === value) {
        // The player has switched this option off without selecting another one, so the default value applies.
        rule[ruleIndex] = defaults[ruleIndex]!;
      }
    },
  }));
}

/** Returns whether a choice is offered together with the other rules. */
export function isOffered(game: number, { when }: Choice, rule: readonly number[]): boolean {
  return !when || when.values.includes(rule[positionOf(game, when.option)]!);
}

/** Returns an option for each flag, which is an entry of `rule` that is either on or off. */
function flagOptions(game: number, { flags, values }: Flags): RuleOption[] {
  return flags.map((flag, index) => {
    const ruleIndex = positionOf(game, flag);
    // If the flag is off, the entry is 0. If it is on, the entry is 1 or has a value of its own.
    const onValue = values?.[index] ?? 1;
    return {
      words: choiceTxt(game, ruleIndex, onValue) ?? '',
      flag,
      isOn: ({ rule }) => rule[ruleIndex] === onValue,
      write: ({ rule }, on) => {
        rule[ruleIndex] = on ? onValue : 0;
      },
    };
  });
}

/**
 * Returns two options for a rule with a number, such as an extra stake: all players choose their own, or one number
 * applies to everyone. That number is set next to the second option.
 */
function sharedNumberOptions(game: number, { option, free: freeChoice }: SharedNumber): RuleOption[] {
  const ruleIndex = positionOf(game, option);
  const words = choiceTxt(game, ruleIndex, freeChoice);
  if (!words) return [];

  const ownNumbers: RuleOption = {
    words,
    isOn: ({ rule }) => rule[ruleIndex] === freeChoice,
    write: ({ rule }, on) => {
      if (on) rule[ruleIndex] = freeChoice;
    },
  };

  // The input next to this option writes the number.
  const sameNumber: RuleOption = {
    words: '固定',
    isOn: ({ rule }) => rule[ruleIndex] !== freeChoice,
    write: () => {},
  };

  return [ownNumbers, sameNumber];
}

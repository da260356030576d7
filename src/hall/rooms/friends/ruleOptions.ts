import { choiceTxt } from '../../../services/friends/ruleTexts.ts';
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
  /** Index of the option in `rule`. Missing if the option is one of several values to choose from. */
  flag?: number;
  /** If given, selecting the option replaces the whole `rule` with this one. */
  preset?: readonly number[];
  isOn(data: CreateData): boolean;
  write(data: CreateData, on: boolean): void;
}

/** Returns the options of a group for a game. Options without a text are left out. */
export function optionsOf(game: number, rules: RuleGroup): RuleOption[] {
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
  const { at: ruleIndex, values, when: isOffered = () => true, last: lastText = '', presets } = choice;
  const texts = values.map((value) => choiceTxt(game, ruleIndex, value));
  if (!texts.some(Boolean)) return [];

  const { rule: defaults } = defaultSettings(game);
  const lastValue = values.at(-1)!;

  return values.map((value, index) => ({
    words: texts[index] || (value === lastValue ? lastText : ''),
    preset: presets && presetRule(defaults.length, presets[index]!, ruleIndex, value),
    isOn: ({ rule }) => {
      const currentValue = isOffered(rule) ? rule[ruleIndex] : lastValue;
      return currentValue === value;
    },
    write: ({ rule }, on) => {
      if (!isOffered(rule)) {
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

/** Returns the whole `rule` for a preset: 1 for the active entries, 0 for the others, and the option's own value. */
function presetRule(length: number, activeEntries: readonly number[], ruleIndex: number, value: number): number[] {
  const rule = Array<number>(length).fill(0);
  for (const entry of activeEntries) rule[entry] = 1;
  rule[ruleIndex] = value;
  return rule;
}

/** Returns an option for each flag, which is an entry of `rule` that is either on or off. */
function flagOptions(game: number, { flags, values }: Flags): RuleOption[] {
  return flags.map((ruleIndex, index) => {
    // If the flag is off, the entry is 0. If it is on, the entry is 1 or has a value of its own.
    const onValue = values?.[index] ?? 1;
    return {
      words: choiceTxt(game, ruleIndex, onValue) ?? '',
      flag: ruleIndex,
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
function sharedNumberOptions(game: number, { at: ruleIndex, free: freeChoice }: SharedNumber): RuleOption[] {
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

import { choiceTxt } from '../../../services/friends/ruleTexts.ts';
import {
  type Choice,
  type Count,
  type CreateData,
  defaultsOf,
  type Flags,
  type RuleGroup,
  type SharedNumber,
} from './panels.ts';

/** An option with a checkbox, and its effect on the room's settings. */
export interface RuleOption {
  words: string;
  /** Its index in `rule`, if it can be on or off. */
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
  if ('field' in rules) return countsOf(rules);
  if ('flags' in rules) return flagsOf(game, rules);
  return 'free' in rules ? sharedOf(game, rules) : choicesOf(game, rules);
}

function countsOf({ values, field, unit }: Count): RuleOption[] {
  return values.map((value) => ({
    words: `${value}${unit}`,
    isOn: (data) => data[field] === value,
    write: (data, on) => {
      if (on) data[field] = value;
    },
  }));
}

function choicesOf(game: number, { at, values, when, last = '', presets }: Choice): RuleOption[] {
  const texts = values.map((value) => choiceTxt(game, at, value));
  if (!texts.some(Boolean)) return [];
  const { rule: defaults } = defaultsOf(game);
  const fallback = values.at(-1)!;
  return values.map((value, n) => ({
    words: texts[n] || (value === fallback ? last : ''),
    preset: presets && defaults.map((_, entry) => (entry === at ? value : Number(presets[n]!.includes(entry)))),
    isOn: ({ rule }) => (when?.(rule) === false ? fallback : rule[at]) === value,
    write: ({ rule }, on) => {
      if (when?.(rule) === false) rule[at] = fallback;
      else if (on) rule[at] = value;
      else if (rule[at] === value) rule[at] = defaults[at]!;
    },
  }));
}

function flagsOf(game: number, { flags, values }: Flags): RuleOption[] {
  return flags.map((at, n) => {
    const value = values?.[n] ?? 1;
    return {
      words: choiceTxt(game, at, value) ?? '',
      flag: at,
      isOn: ({ rule }) => rule[at] === value,
      write: ({ rule }, on) => {
        rule[at] = on ? value : 0;
      },
    };
  });
}

/**
 * Returns two options: all players choose for themselves, or one number applies to everyone. That number is set next to
 * the second option.
 */
function sharedOf(game: number, { at, free }: SharedNumber): RuleOption[] {
  const words = choiceTxt(game, at, free);
  if (!words) return [];
  const isFree = ({ rule }: CreateData) => rule[at] === free;
  const write = ({ rule }: CreateData, on: boolean) => {
    if (on) rule[at] = free;
  };
  return [
    { words, isOn: isFree, write },
    { words: '固定', isOn: (data) => !isFree(data), write: () => {} },
  ];
}

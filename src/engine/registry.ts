import { log } from './log.ts';

export type Class<T = object> = new (...args: any[]) => T;

const byName = new Map<string, Class>();
const names = new WeakMap<Class, string>();

/**
 * Makes a class known under a text name. Minified builds rename classes, so whatever is found by its name
 * (forms, components, configurations of games, persisted records) says it here.
 */
export function named(name: string): (type: Class<any>) => void {
  return (type) => {
    const before = byName.get(name);
    if (before && before !== type) log.warn('class registered twice', name);
    byName.set(name, type);
    names.set(type, name);
  };
}

export function classByName<T = object>(name: string): Class<T> | undefined {
  return byName.get(name) as Class<T> | undefined;
}

/** The registered name, or the name in the code for a class that never registered. */
export function nameOfClass(type: Class<any>): string {
  return names.get(type) ?? type.name;
}

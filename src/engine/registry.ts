import { log } from './log.ts';

export type Class<T = object> = new (...args: any[]) => T;

const byName = new Map<string, Class>();
const names = new WeakMap<Class, string>();

/**
 * Registers a class under a fixed name. Minified builds rename classes, so every class that is looked up by name
 * (forms, components, game configurations, persisted records) has to be registered.
 */
export function registerClass(name: string): (type: Class<any>) => void {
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

/** Returns the registered name of a class, or its name in the code if it isn't registered. */
export function nameOfClass(type: Class<any>): string {
  return names.get(type) ?? type.name;
}

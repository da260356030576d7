import { log } from './log.ts';

export type Class<T = object> = new (...args: any[]) => T;

const classesByName = new Map<string, Class>();
const registeredNames = new WeakMap<Class, string>();

/**
 * Registers a class under a fixed name. Minified builds rename classes, so every class that is looked up by name
 * (forms, components, game configurations, persisted records) has to be registered.
 */
export function registerClass(name: string): (type: Class<any>) => void {
  return (type) => {
    const previousClass = classesByName.get(name);
    if (previousClass && previousClass !== type) log.warn('class registered twice', name);
    classesByName.set(name, type);
    registeredNames.set(type, name);
  };
}

export function classByName<T = object>(name: string): Class<T> | undefined {
  return classesByName.get(name) as Class<T> | undefined;
}

/** Returns the registered name of a class, or its name in the code if it isn't registered. */
export function nameOfClass(type: Class<any>): string {
  return registeredNames.get(type) ?? type.name;
}

import { Component } from '../Component.ts';
import { Change, changes } from '../changes.ts';

/** A component whose whole picture is one flat record. */
abstract class Visual<Look extends object> extends Component {
  /** Read by painters and tests; written through the fields of the same names. */
  declare readonly look: Readonly<Look>;

  /** Called after a field of the look got another value, or several at once (null). */
  protected changed(_field: keyof Look | null): void {
    changes.mark(this.node, Change.Look);
  }

  /** All at once: a field may count only together with another. */
  override assign(fields: object): void {
    for (const [key, value] of Object.entries(fields)) {
      const target = key in this.look ? this.look : this;
      (target as Record<string, unknown>)[key] = value;
    }
    this.changed(null);
  }

  override settings(): Record<string, unknown> {
    return { ...super.settings(), ...this.look };
  }
}

/**
 * The base of a component that looks like `defaults` until told otherwise: every field of the record becomes a field
 * of the component, and a new value redraws the node.
 */
export function visual<Look extends object>(defaults: Look): abstract new () => Visual<Look> & Look {
  abstract class Base extends Visual<Look> {
    override readonly look: Look = { ...defaults };
  }
  for (const field of Object.keys(defaults) as (keyof Look & string)[]) {
    Object.defineProperty(Base.prototype, field, {
      get(this: Base) {
        return this.look[field];
      },
      set(this: Base, value: Look[typeof field]) {
        if (this.look[field] === value) return;
        this.look[field] = value;
        this.changed(field);
      },
    });
  }
  return Base as unknown as abstract new () => Visual<Look> & Look;
}

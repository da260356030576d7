import { Component } from '../Component.ts';
import { Change, changes } from '../changes.ts';

/** A component whose whole appearance is described by one flat record. */
abstract class Visual<Look extends object> extends Component {
  /** The current look. To change it, set the component's fields of the same names. */
  declare readonly look: Readonly<Look>;

  /** Called with the field of `look` that has changed, or with null if several fields may have. */
  protected onLookChange(_field: keyof Look | null): void {
    changes.mark(this.node, Change.Look);
  }

  /** Sets all fields before it reports the change, because some only make sense together. */
  override assign(fields: object): void {
    for (const [key, value] of Object.entries(fields)) {
      const target = key in this.look ? this.look : this;
      (target as Record<string, unknown>)[key] = value;
    }
    this.onLookChange(null);
  }

  override copiedFields(): Record<string, unknown> {
    return { ...super.copiedFields(), ...this.look };
  }
}

/**
 * Returns a base class for components that look like `defaults` until changed. Every field of the record becomes a
 * field of the component, and a new value redraws the node.
 */
export function visual<Look extends object>(defaults: Look): abstract new () => Visual<Look> & Look {
  abstract class Base extends Visual<Look> {
    override readonly look: Look = { ...defaults };
  }

  // Adds a getter and a setter for each field. The setter reports the change, so that the node is drawn again.
  for (const field of Object.keys(defaults) as (keyof Look & string)[]) {
    Object.defineProperty(Base.prototype, field, {
      get(this: Base) {
        return this.look[field];
      },
      set(this: Base, value: Look[typeof field]) {
        if (this.look[field] === value) return;
        this.look[field] = value;
        this.onLookChange(field);
      },
    });
  }

  return Base as abstract new () => Visual<Look> & Look;
}

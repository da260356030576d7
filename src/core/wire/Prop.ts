/** An item and how many of it. Some features use a text of their own for the number. */
export interface Prop {
  prop_id: number;
  prop_num: number | string;
}

export interface MenuEntry {
  name: string;
  label: string;
  icon: string;
  /** Shown unless it is false. */
  visible?: boolean;
  disabled?: boolean;
  separatorBefore?: boolean;
  separatorAfter?: boolean;
}

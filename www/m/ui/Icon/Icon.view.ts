import UIView from '@/ui/UIView/UIView.view';

export interface IconOptions {
  /** The glyph's name, without "icon-". */
  iconName: string;
  /** Any CSS colour, where none of the style types fits. */
  color?: string | null;
  styleType?: 'primary' | 'secondary' | 'danger' | 'success' | 'alert' | null;
}

/** An icon that code creates. It is complete from its creation, drawn or not. */
export default class Icon<O extends IconOptions = IconOptions> extends UIView<O> {
  tagName() {
    return 'span';
  }

  className() {
    return 'icon';
  }

  initialize() {
    const { color, iconName, styleType } = this.options;
    if (iconName == null) throw new Error('The icon name is required');
    this.setColor(color);
    this.setIconName(iconName);
    this.setStyleType(styleType);
  }

  setColor(color?: string | null): void {
    this.options.color = color;
    this.el.style.color = color ?? '';
  }

  setIconName(name: string): void {
    this.replaceClass(this.options.iconName, name);
    this.options.iconName = name;
  }

  setStyleType(type: IconOptions['styleType']): void {
    this.replaceClass(this.options.styleType, type);
    this.options.styleType = type;
  }

  private replaceClass(former?: string | null, name?: string | null): void {
    if (former) this.el.classList.remove(`icon-${former}`);
    if (name) this.el.classList.add(`icon-${name}`);
  }
}

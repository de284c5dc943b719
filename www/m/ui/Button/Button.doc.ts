/*
 * Holds the documentation of the buttons made by code as one plain object. Its texts describe
 * options, events and methods, while its examples build real FlatButton and RaisedButton views
 * from the same kind of option record that a caller would pass.
 */
import type { WidgetDoc } from '@/ui/core/widget-doc';
import FlatButton from './FlatButton.view';
import RaisedButton from './RaisedButton.view';

/**
 * Each example is a function, so importing this module creates no button; one comes into being
 * when view is called, and every call gives a fresh one. An example needs a label or an icon,
 * since the constructor throws without either. The satisfies clause checks the object against
 * WidgetDoc but keeps its own narrower type.
 */
export default {
  name: 'Button (code)',
  set: 'Material look',
  text: 'Buttons that code creates from one record of options: FlatButton, RaisedButton and IconButton.',
  examples: [
    { title: 'Flat', view: () => new FlatButton({ label: 'Cancel' }) },
    { title: 'Main action', view: () => new RaisedButton({ label: 'Save', styleType: 'primary' }) },
    { title: 'With a tooltip', view: () => new FlatButton({ label: 'Export', tooltip: 'As a table' }) },
    { title: 'Small', view: () => new RaisedButton({ label: 'Add', size: 'small' }) },
    { title: 'Disabled', view: () => new RaisedButton({ label: 'Save', disabled: true }) },
  ],
  options: [
    { name: 'label', text: 'The text; a button needs a label or an icon.' },
    { name: 'icon', text: 'A view, such as a FontIcon.' },
    { name: 'styleType', text: 'primary, secondary, danger, success, alert, or false for none.' },
    { name: 'size', text: 'xsmall, small, medium (when none is given) or large.' },
    { name: 'labelPosition', text: 'The side of the icon on which the label stands: after or before.' },
    { name: 'tooltip', text: 'A text, or a RichTooltip. It names the button too.' },
    { name: 'href', text: 'Makes a link of the button.' },
    { name: 'type', text: 'button, submit or reset.' },
    { name: 'fullWidth, dense, disabled, autofocus', text: 'Flags.' },
    { name: 'onClick', text: 'Called with the DOM event.' },
  ],
  events: [
    { name: 'click', text: 'The DOM event.' },
    { name: 'mouseenter, mouseleave', text: 'The DOM event.' },
  ],
  methods: [
    { name: 'setLabel, setDisabled, setIcon…', text: 'One for each option; works before and after drawing.' },
  ],
} satisfies WidgetDoc;

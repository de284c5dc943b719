/*
 * An Input for choosing files; its `type` follows the inherited attributes in the spread and so
 * overrides theirs.
 */
import Input, { type InputOptions } from './Input.view';

interface FileInputOptions extends InputOptions {
  multiple?: boolean;
}

export default class FileInput extends Input<FileInputOptions> {
  getAttributes() {
    const multiple: Record<string, string> = this.options.multiple ? { multiple: 'multiple' } : {};
    return { ...super.getAttributes(), type: 'file', ...multiple };
  }
}

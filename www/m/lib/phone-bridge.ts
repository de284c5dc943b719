/** The part of a file entry of the phone's file services that the front-end uses. */
export interface PhoneFile {
  toURL(): string;
  createWriter(success: (writer: PhoneFileWriter) => void, failure: (error: unknown) => void): void;
}

export interface PhoneFileWriter {
  onwrite: (() => void) | null;
  onerror: ((error: unknown) => void) | null;
  write(data: Blob): void;
}

export interface PhoneDirectory {
  getFile(
    name: string,
    options: { create: boolean },
    success: (file: PhoneFile) => void,
    failure: (error: unknown) => void,
  ): void;
}

/** What the phone app offers to the pages in its web view. */
export interface PhoneBridge {
  file: { cacheDirectory: string };
  plugins: {
    socialsharing?: { shareWithOptions(options: { subject: string; url: string }): void };
    fileOpener2: {
      open(
        url: string,
        mimeType: string,
        callbacks: { success?: () => void; error?: (error: { status: number }) => void },
      ): void;
    };
  };
}

declare global {
  interface Window {
    /** Defined in the phone app only. */
    cordova?: PhoneBridge;
    resolveLocalFileSystemURL?(
      url: string,
      success: (directory: PhoneDirectory) => void,
      failure: (error: unknown) => void,
    ): void;
  }
}

/** Whether the front-end runs in the phone app's web view. */
export function isPhoneApp(): boolean {
  return window.cordova !== undefined;
}

// A browser installs nothing and lets no page open its settings.
export const canInstall: boolean = false;
// Every page brings the newest scripts with it.
export const isPackage: boolean = false;
export const installPackage = async (_uri: string): Promise<boolean> => false;
export const openSettings = async (_kind?: 'app' | 'notifications'): Promise<boolean> => false;

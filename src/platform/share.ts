import { Share } from 'react-native';

/** Opens the phone's share sheet; true when the text went somewhere. */
export async function shareText(message: string, title?: string): Promise<boolean> {
  try {
    const { action } = await Share.share({ message, title }, { dialogTitle: title });
    return action === Share.sharedAction;
  } catch {
    return false;
  }
}

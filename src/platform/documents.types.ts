export interface PickedFile {
  uri: string;
  name: string;
  mime: string;
  size: number;
}

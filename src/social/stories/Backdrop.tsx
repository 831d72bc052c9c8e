import { Image, StyleSheet, View } from 'react-native';

interface Props {
  uri: string;
  onLoad?(): void;
  onError?(): void;
}

/** A whole picture over the screen, with a blurred copy of itself where it doesn't reach. */
export function Backdrop({ uri, onLoad, onError }: Props) {
  return (
    <View style={StyleSheet.absoluteFill}>
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.behind]}>
        <Image source={{ uri }} blurRadius={28} style={StyleSheet.absoluteFill} />
      </View>
      <View style={[StyleSheet.absoluteFill, styles.shade]} />
      <Image
        source={{ uri }}
        resizeMode="contain"
        onLoad={onLoad}
        onError={onError}
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  behind: { opacity: 0.55 },
  shade: { backgroundColor: 'rgba(0,0,0,0.35)' },
});

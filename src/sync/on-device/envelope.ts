/** The reply of every operation on the device, in the format of the server's. */
export interface DeviceReply<Data> {
  success: true;
  data: Data;
  local: true;
}

export const envelope = <Data>(data: Data): DeviceReply<Data> => ({ success: true, data, local: true });

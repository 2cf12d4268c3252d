export {
  productStore,
  useFutureProductProfiles,
  useInitializeProducts,
  useProductProfiles,
  useProductRuntime,
  useProductStore,
  useRefreshProductProfiles,
} from './product-runtime';
